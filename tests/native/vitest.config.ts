import { defineConfig } from 'vitest/config'

export default defineConfig({
  test: {
    root: `${import.meta.dirname}/../..`,
    include: ['tests/native/*.test.ts'],
    testTimeout: 300_000,
    reporters: ['default', ['json', { outputFile: '.cache/tests/native.json' }]],
  },
})
