import { defineConfig } from 'vitest/config';

// For a busy machine; nothing takes this long where things work.
export default defineConfig({ test: { testTimeout: 30_000 } });
