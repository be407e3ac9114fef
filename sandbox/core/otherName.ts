/** The app is at 127.0.0.1. By its other name the same sandbox has another origin, for the one page that needs its own. */
export const otherName = 'localhost'
export const servicePage = '/web/html/service.html'
