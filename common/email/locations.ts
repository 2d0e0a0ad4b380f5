import type { MessageLocation } from '#common/email/records.ts'

/** By which one copy of a mail is found. It is the mail server's own, and never used twice. */
const copyKey = (folderId: string, { uidValidity, uid }: Pick<MessageLocation, 'uidValidity' | 'uid'>) =>
  `${folderId} ${uidValidity} ${uid}`

/** The fields of a mail that say where its copies are. Whoever changes one writes all of these. */
export const placedAt = (locations: MessageLocation[]) => ({
  locations,
  folderIds: [...new Set(locations.map(({ folderId }) => folderId))],
  unreadIn: [...new Set(locations.flatMap(({ folderId, seen }) => (seen ? [] : folderId)))],
  copyKeys: locations.map(location => copyKey(location.folderId, location)),
})
