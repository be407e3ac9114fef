import { settings } from '@/config/settings'

/**
 * The document that the customer service runs in. Its script comes from outside, so it gets no address of its own and
 * sees nothing of the app. It says "shown" or "failed".
 */
export const serviceDesk = `<!doctype html>
<meta name="viewport" content="width=device-width, initial-scale=1">
<body>
<script>
  const [src, name, id] = ${JSON.stringify(settings.serviceDesk)}
  const tell = state => parent.postMessage(state, '*')
  // Commands wait here until the script takes them.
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
