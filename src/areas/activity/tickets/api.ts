declare module '@/kit/events' {
  interface Events {
    /** A ticket has, or may have, left the user. */
    ticketRefresh: undefined
  }
}
export {}
