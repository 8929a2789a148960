/*
 * Answers GET requests with files read from one folder at the moment of asking, so a new build
 * shows at the next load. An empty path gives index.html; a path outside the folder or a failed
 * read gives 404.
 */
import fastify from 'fastify';
import { readFile } from 'node:fs/promises';
import { extname, join, resolve, sep } from 'node:path';

const TYPES: Record<string, string> = {
  '.css': 'text/css; charset=utf-8',
  '.gif': 'image/gif',
  '.html': 'text/html; charset=utf-8',
  '.ico': 'image/x-icon',
  '.jpg': 'image/jpeg',
  '.js': 'text/javascript; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  '.map': 'application/json; charset=utf-8',
  '.png': 'image/png',
  '.svg': 'image/svg+xml',
  '.wasm': 'application/wasm',
  '.webp': 'image/webp',
  '.woff2': 'font/woff2',
};

/** Serves the built app, always fresh from the folder. */
export function createAppPage(folder: string) {
  const root = resolve(folder);
  // Without this, closing the server would wait for browser connections that are kept alive.
  const page = fastify({ forceCloseConnections: true });

  page.get('/*', async (request, reply) => {
    reply.header('Cache-Control', 'no-store');
    const { '*': path } = request.params as { '*': string };
    const file = join(root, path === '' ? 'index.html' : path);
    // join has resolved each ".." by now. The separator keeps a neighbour such as "dist-old" from
    // passing as "dist".
    if (!file.startsWith(root + sep)) return reply.code(404).send();
    try {
      const content = await readFile(file);
      return reply.type(TYPES[extname(file)] ?? 'application/octet-stream').send(content);
    } catch {
      return reply.code(404).send();
    }
  });
  return page;
}
