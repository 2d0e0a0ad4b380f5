import { wrongInput } from '#server/core/errors.ts'

/** Stands in no id that comes from outside. */
const mark = '~'

/**
 * The id of a record of which there is one for each of something, as for each member of a workspace: of two first ones at
 * the same time, the later finds it taken. Nobody can take it beforehand. Older records have other ids, so find them by
 * their fields.
 */
export const fixedId = (...parts: [string, string, ...string[]]) => parts.join(mark)

/** For an id that somebody has chosen for a new record, wherever that is created as the system. */
export function checkNewId(id: string | undefined) {
  if (id?.includes(mark)) throw wrongInput(`An id can not contain "${mark}".`)
}
