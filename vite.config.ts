import vue from '@vitejs/plugin-vue'
import { VantResolver } from '@vant/auto-import-resolver'
import UnoCSS from 'unocss/vite'
import Components from 'unplugin-vue-components/vite'
import { defineConfig } from 'vitest/config'
import { devPackages } from './build/devPackages.ts'
import { eagerCompile } from './build/eagerCompile.ts'
import { firstScreenVueUse } from './build/firstScreenVueUse.ts'
import { firstSheet } from './build/firstSheet.ts'
import { iconFont } from './build/iconFont.ts'
import { icons } from './build/icons.ts'
import { linkTargets } from './build/linkTargets.ts'
import { onDemand } from './build/onDemand.ts'
import { pageSheets } from './build/pageSheets.ts'
import { pictures } from './build/pictures.ts'
import { replyTypes } from './build/replyTypes.ts'
import { scopedStyles } from './build/scopedStyles.ts'
import { sizeLimit } from './build/sizeLimit.ts'
import { vantStyles } from './build/vantStyles.ts'
import { vantTouch } from './build/vantTouch.ts'
import { sandbox } from './sandbox/vite.ts'

const isTest = !!process.env.VITEST

export default defineConfig({
  // Outside node_modules, so that several work trees can share their packages.
  cacheDir: '.cache/vite',
  resolve: { alias: { '@': `${import.meta.dirname}/src` } },
  plugins: [
    // An address such as /static/a.png stays as it is: `pictures` draws that file.
    vue({ template: { transformAssetUrls: false, compilerOptions: { nodeTransforms: [linkTargets] } } }),
    !isTest && UnoCSS(),
    // A new component gets its tag at the next start of the dev server or the tests.
    Components({
      dirs: ['src/components'],
      dts: 'src/components.d.ts',
      resolvers: [VantResolver({ importStyle: !isTest })],
    }),
    replyTypes(),
    vantTouch(),
    // Pictures, icons and styles
    pictures(),
    iconFont(),
    icons(),
    scopedStyles(),
    vantStyles(),
    // A quick first screen
    firstScreenVueUse(),
    eagerCompile(),
    firstSheet(),
    pageSheets(),
    sizeLimit(104),
    onDemand(['cropperjs', 'hls.js', 'jsqr', 'leaflet', 'mediabunny', 'mpegts.js', 'qrcode', 'sortablejs']),
    // The dev server and the preview
    devPackages(),
    sandbox(),
  ],
  build: {
    modulePreload: { polyfill: false },
    chunkSizeWarningLimit: 1000, // the largest are libraries that load on demand
    rolldownOptions: {
      // `pictures` draws these; a style sheet that names one needn't warn that there is no such file.
      external: [/^\/static\//],
      // The home tab is imported in both ways on purpose (`src/main.ts`).
      checks: { pluginTimings: false, ineffectiveDynamicImport: false },
      output: {
        // What the start needs is two files, whichever pages share their parts. The browser compiles them in parallel.
        codeSplitting: {
          groups: [
            { name: 'vue', tags: ['$initial'], test: /node_modules\/@vue\// },
            { name: 'app', tags: ['$initial'] },
          ],
        },
      },
    },
  },
  test: {
    include: ['tests/**/*.test.ts'],
    exclude: ['tests/browser/**', 'tests/native/**'],
    // The host writes its times in this zone. In another one, app and sandbox would disagree on the date for hours.
    env: { TZ: 'Asia/Shanghai' },
    environment: 'happy-dom',
    environmentOptions: {
      happyDOM: {
        settings: {
          // Pages don't slide here: every test would wait for it.
          device: { prefersReducedMotion: 'reduce' },
          // An iframe gets its window, but loads nothing.
          enableIframePageLoading: true,
          navigation: { disableChildFrameNavigation: true },
        },
      },
    },
    alias: { '@iconify-json/fluent-emoji': `${import.meta.dirname}/tests/support/emoji.ts` },
    setupFiles: 'tests/support/setup.ts',
    // Only for a test that hangs: each wait has its own limit (tests/support/wait.ts).
    testTimeout: 90_000,
    hookTimeout: 60_000,
    expect: { poll: { timeout: 20_000 } },
    // Opening the whole app takes a while: only a test above this is listed by name.
    slowTestThreshold: 5000,
    // `.ci/run` reads the file.
    reporters: ['default', ['json', { outputFile: '.cache/tests/app.json' }]],
    // It is safe to leave uncaught (`kit/unanswered`).
    onUnhandledError: error => error.name !== 'Unanswered',
  },
})
