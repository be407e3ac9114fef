import { defineConfig } from 'vitest/config'

export default defineConfig({
  test: {
    root: `${import.meta.dirname}/../..`,
    include: ['tests/browser/**/*.test.ts'],
    globalSetup: `${import.meta.dirname}/serve.ts`,
    maxWorkers: 4,
    maxConcurrency: 3,
    testTimeout: 180_000,
    expect: { poll: { timeout: 20_000 } },
    reporters: ['default', ['json', { outputFile: '.cache/tests/browser.json' }]],
  },
})
