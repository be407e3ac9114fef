import type { KnipConfig } from 'knip'

/*
 * `npm run unused` lists files, exports and packages that nothing uses. Knip reads the `import.meta.glob` calls and the
 * components' tags by itself. An export that is kept without a caller is tagged `@public`. A file in
 * `src/components` always counts as used, since `tests/app/pieces.test.ts` loads them all.
 */
export default {
  entry: [
    // Only named in a string: by a build plugin, a worker's address, an alias, the bench runner.
    'src/kit/icons.ts',
    'src/kit/vantTouch.ts',
    'sandbox/services/cdn/filmWorker.js',
    'tests/support/emoji.ts',
    'tests/**/*.bench.mjs',
    // Read by the type checker alone.
    'tests/**/*.types.ts',
  ],
  // A contract counts through its `declare module`, without being imported.
  ignoreIssues: { 'src/**/api.ts': ['files'] },
  // The parts of an exported type stay exported, so that a caller can name them.
  ignoreExportsUsedInFile: { interface: true, type: true },
  // Every Linux has it.
  ignoreBinaries: ['setpriv'],
} satisfies KnipConfig
