import { settings } from '@/config/settings'

/**
 * The document for the customer-service iframe. Its script is third-party, so the frame has an opaque origin and can't
 * reach the app. It posts "shown" or "failed" to its parent.
 */
export const serviceDesk = `<!doctype html>
<meta name="viewport" content="width=device-width, initial-scale=1">
<body>
<script>
  const [src, name, id] = ${JSON.stringify(settings.serviceDesk)}
  const tell = state => parent.postMessage(state, '*')
  // Commands are queued here until the script has loaded.
  window[name] = (...command) => (window[name].a ??= []).push(command)
  const call = (...command) => window[name](...command)
  call('entId', id)
  call('allSet', () => {
    call('showPanel')
    tell('shown')
  })
  call('startConversation', () => {})
  document.head.append(Object.assign(document.createElement('script'), { src, async: true, onerror: () => tell('failed') }))
</script>`
