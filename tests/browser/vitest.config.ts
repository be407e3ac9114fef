import { defineConfig } from 'vitest/config'
import { BaseSequencer } from 'vitest/node'

// For the browser and the sandboxes alike: the host writes its times in this zone, and the app reads them as local.
process.env.TZ = 'Asia/Shanghai'

/** The sweeps take longest, so the other files run beside them. */
class SweepsFirst extends BaseSequencer {
  override async sort(files: Parameters<BaseSequencer['sort']>[0]) {
    const rank = ({ moduleId }: { moduleId: string }) => (/\/(sweep|webkit)\.test\.ts$/.test(moduleId) ? 0 : 1)
    return (await super.sort(files)).sort((a, b) => rank(a) - rank(b))
  }
}

/** These encode video in real time, which no wait can make up for: each gets the whole machine. */
const realTime = ['live', 'liveHall', 'iphoneLive'].map(name => `tests/browser/${name}.test.ts`)

export default defineConfig({
  test: {
    root: `${import.meta.dirname}/../..`,
    globalSetup: `${import.meta.dirname}/serve.ts`,
    sequence: { sequencer: SweepsFirst },
    // A worker compiles the sandbox and draws its pictures once, for all its files.
    isolate: false,
    maxConcurrency: 3,
    // Only for a test that hangs: each wait has its own limit.
    testTimeout: 600_000,
    hookTimeout: 120_000,
    expect: { poll: { timeout: 60_000 } },
    projects: [
      { extends: true, test: { name: 'app', include: ['tests/browser/*.test.ts'], exclude: realTime, maxWorkers: 4 } },
      { extends: true, test: { name: 'real time', include: realTime, maxWorkers: 1, sequence: { groupOrder: 1 } } },
    ],
    reporters: ['default', ['json', { outputFile: '.cache/tests/browser.json' }]],
  },
})
