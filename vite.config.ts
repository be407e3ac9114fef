import vue from '@vitejs/plugin-vue'
import { VantResolver } from '@vant/auto-import-resolver'
import UnoCSS from 'unocss/vite'
import Components from 'unplugin-vue-components/vite'
import { defineConfig } from 'vitest/config'
import { firstPage } from './build/firstPage.ts'
import { iconFont } from './build/iconFont.ts'
import { pictures } from './build/pictures.ts'
import { sandbox } from './sandbox/vite.ts'

export default defineConfig({
  // beside the source, so that several work trees can share their packages
  cacheDir: '.cache/vite',
  resolve: { alias: { '@': `${import.meta.dirname}/src` } },
  plugins: [
    vue({ template: { transformAssetUrls: false } }),
    UnoCSS(),
    Components({
      dirs: ['src/components'],
      dts: 'src/components.d.ts',
      syncMode: 'append',
      resolvers: [VantResolver()],
    }),
    pictures(),
    iconFont(),
    firstPage('src/pages/tabBar/index.vue'),
    sandbox(),
  ],
  build: { chunkSizeWarningLimit: 1000, rolldownOptions: { checks: { pluginTimings: false } } },
  test: {
    include: ['tests/**/*.test.ts'],
    exclude: ['tests/browser/**'],
    environment: 'happy-dom',
    css: false,
    alias: { '@iconify-json/fluent-emoji': `${import.meta.dirname}/tests/support/emoji.ts` },
    testTimeout: 20_000,
    // A busy machine can lose a tap; a real fault fails again.
    retry: process.env.CI ? 2 : 0,
    reporters: ['default', ['json', { outputFile: '.cache/tests/app.json' }]],
    server: { deps: { inline: ['vant'] } },
    onUnhandledError: error => error.name !== 'Unanswered',
  },
})
