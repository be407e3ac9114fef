import { defineConfig } from 'vitest/config'

export default defineConfig({
  test: {
    root: `${import.meta.dirname}/../..`,
    include: ['tests/browser/**/*.test.ts'],
    globalSetup: `${import.meta.dirname}/serve.ts`,
    maxWorkers: 4,
    maxConcurrency: 3,
    testTimeout: 60_000,
    retry: process.env.CI ? 2 : 0,
    reporters: ['default', ['json', { outputFile: '.cache/tests/browser.json' }]],
  },
})
