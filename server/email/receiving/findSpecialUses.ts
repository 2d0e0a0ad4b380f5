import type { ListResponse } from 'imapflow'
import { hasFlagFor } from '#common/email/actions/folderActions.ts'
import { SPECIAL_USES, type SpecialUse } from '#common/email/records.ts'

type Listed = Pick<ListResponse, 'path' | 'name' | 'parent' | 'flags' | 'specialUse'>

/** Beside those that the library knows in many languages. */
const usualNames: Partial<Record<SpecialUse, RegExp>> = {
  ARCHIVE: /^archives?$/i,
  DRAFTS: /^drafts$/i,
  JUNK: /^(junk|spam|junk e-?mail)$/i,
  SENT: /^sent( (items|mail|messages))?$/i,
  TRASH: /^(trash|deleted( (items|messages))?|bin)$/i,
}
const isInbox = (path: string) => path.toUpperCase() === 'INBOX'

/**
 * What a mail server keeps each of its folders for. It says so by flags, also of several folders. Only where no folder has a flag for
 * something, the usual names tell: of one folder alone, which lies at the top, for somebody's own "Boats/Archive" is another thing.
 * `hasLabels`: folders are labels there, as at Google. What is archived has none, and is left among all mails.
 */
export function findSpecialUses(folders: readonly Listed[], { hasLabels = false } = {}) {
  const uses = new Map<string, SpecialUse>()
  for (const { path, flags } of folders) {
    const use = isInbox(path) ? 'INBOX' : SPECIAL_USES.find(use => hasFlagFor([...flags], use))
    if (use) uses.set(path, hasLabels && use === 'ALL' ? 'ARCHIVE' : use)
  }
  const said = new Set(uses.values())
  const others = folders.filter(({ path, parent }) => !uses.has(path) && parent.every(isInbox))
  for (const use of SPECIAL_USES) {
    const named = others.filter(
      ({ name, specialUse }) => usualNames[use]?.test(name) || specialUse?.slice(1).toUpperCase() === use,
    )
    if (!said.has(use) && named.length === 1) uses.set(named[0]!.path, use)
  }
  return uses
}
