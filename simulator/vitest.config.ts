import { defineConfig } from 'vitest/config';

export default defineConfig({
  test: {
    include: ['**/*.test.ts'],
    // Node 20 has its websocket client behind this switch.
    execArgv: ['--experimental-websocket'],
  },
});
