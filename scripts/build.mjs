// "ng build" that joins small chunks: else the first screen waits for several rounds of them. Only
// an environment variable turns this on, and setting one differs from system to system.
process.env.NG_BUILD_OPTIMIZE_CHUNKS = '1';
process.argv.splice(2, 0, 'build');
// @ts-expect-error A program, without types.
await import('@angular/cli/bin/ng.js');
