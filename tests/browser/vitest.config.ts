import { defineConfig } from 'vitest/config'

export default defineConfig({
  test: {
    root: `${import.meta.dirname}/../..`,
    include: ['tests/browser/**/*.test.ts'],
    globalSetup: `${import.meta.dirname}/serve.ts`,
    maxWorkers: 4,
    testTimeout: 60_000,
    reporters: ['default', ['json', { outputFile: '.cache/tests/browser.json' }]],
  },
})
