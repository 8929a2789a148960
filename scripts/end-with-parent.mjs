// Loaded into the servers that "npm start" runs: however that one ends, they end with it.
import { isMainThread } from 'node:worker_threads';

if (isMainThread) {
  process.on('disconnect', () => process.exit());
  // A server that has nothing left to do ends by itself.
  process.channel?.unref();
}
