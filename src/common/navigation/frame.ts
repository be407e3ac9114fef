/**
 * The `sandbox` flags for a frame with somebody else's page. It keeps its own storage and cookies, unless it comes from
 * the app's origin: there it could read the app's.
 */
export const frameFlags = (url: string) =>
  `allow-scripts allow-forms allow-popups allow-popups-to-escape-sandbox${new URL(url).origin === location.origin ? '' : ' allow-same-origin'}`
