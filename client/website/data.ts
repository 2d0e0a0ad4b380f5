import { request } from '#client/core/http/httpClient.ts'
import type { ContactMessage, ContactStatus } from '#common/website/contactMessage.ts'
import type { SavedSite } from '#common/website/siteContent.ts'

const path = '/marketing/site'

export interface MessagePage {
  items: ContactMessage[]
  /** Names the place after the last one, if there are more. */
  next: string | null
}

export const website = {
  read: () => request<SavedSite>('GET', path),
  save: (site: SavedSite) => request<SavedSite>('PUT', path, site),
  readMessages: (after?: string) =>
    request<MessagePage>('GET', `${path}/messages`, undefined, undefined, { params: { after } }),
  updateMessage: (id: string, change: { status?: ContactStatus; note?: string; known_note: string }) =>
    request<ContactMessage>('PATCH', `${path}/messages/${encodeURIComponent(id)}`, change),
}
