import type { Plugin } from 'vite'

/** Sheets stay loaded, so a component's plain `<style>` would go on to restyle whatever shares its class names. */
export const scopedStyles = (): Plugin => ({
  name: 'scoped-styles',
  enforce: 'pre',
  transform: {
    filter: { id: /\/src\/.*\.vue$/, code: /^<style/m },
    handler(code) {
      if (/^<style(?![^>]*\sscoped)/m.test(code))
        this.error('Write <style scoped>. What several components share goes to src/style.css')
    },
  },
})
