/** Who hears of the service itself, beside the owner: by what they want to hear of. */
export type SelectedContacts = Record<'incident', string[]>

export interface ServiceContacts {
  owner: string
  /** By their addresses: all members who can be chosen. */
  members: string[]
  selected: SelectedContacts
  revision: string
}

export const MOST_INCIDENT_CONTACTS = 2
