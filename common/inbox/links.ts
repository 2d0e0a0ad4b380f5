/** Where a short link leads. */
export interface ResolvedLink {
  /** Within the application. */
  url: string
  workspace?: string | null
  /** The notification that it was sent with, if it names one that is still unread. */
  item?: string
}
