import { isDoneStatus } from '#common/tasks/statusProgress.ts'
import {
  canonicalStatusGroup,
  findStatusOption,
  statusKey,
  statusKeysOf,
  type StatusRecord,
} from '#common/tasks/statusVocabulary.ts'

/**
 * Whether a status of a list is the one that a rule names, by its value or name. A status that the list lacks means what it
 * usually means: "Completed" is "Done" there.
 */
export function sameStatus(status: unknown, named: unknown, statuses: readonly StatusRecord[] = []) {
  const [key, wanted] = [statusKey(status), statusKey(named)]
  if (!key || !wanted) return key === wanted
  const own = findStatusOption(statuses, { status: key })
  if (key === wanted || statusKeysOf(own).includes(wanted)) return true
  if (statuses.some(each => statusKeysOf(each).includes(wanted))) return false
  return isDoneStatus(wanted) ? isDoneStatus(own ?? key) : canonicalStatusGroup(key) === canonicalStatusGroup(wanted)
}
