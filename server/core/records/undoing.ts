import { hasPermission } from '#common/access/permissions.ts'
import { allows, type Level } from '#common/access/reach.ts'
import type { Caller } from '#server/core/reach/callers.ts'
import { mayReach, reachSql } from '#server/core/records/belonging.ts'
import type { Kinds, RecordKind } from '#server/core/records/kinds.ts'
import type { WholeRow } from '#server/core/records/reader.ts'

// Who may bring back what was deleted: whoever did that, and who could have. One rule, as a function and as SQL.

/** The level that it takes for records of a kind. Nothing if the caller's role deletes none of these. */
function levelFor({ permissions, write }: RecordKind, caller: Caller, isAuthor: boolean): Level | undefined {
  const key = permissions.delete
  const isLeft = isAuthor && permissions.authorsDelete && caller.permissions[key!] !== false
  if (key && !isLeft && !hasPermission(caller.permissions, key)) return
  // Where functions alone delete, the permission tells who may call them.
  if (write === 'SYSTEM') return permissions.delete ? 'EDIT' : 'MANAGE'
  return typeof write === 'string' ? write : isAuthor ? write.own : 'MANAGE'
}

/** `row` is that of the item, whose author is that of the record. */
export function mayUndo(kinds: Kinds, caller: Caller, row: WholeRow) {
  const { original_entity, deleted_by } = row.doc as { original_entity: string; deleted_by: string }
  if (caller.isSystem || deleted_by === caller.email) return true
  const level = levelFor(kinds.get(original_entity), caller, row.author === caller.email)
  return !!level && mayReach(caller, row, level)
}

/**
 * Whether somebody has left since a record was deleted, and is back: what they were given before is theirs no more, unless they own the
 * workspace by now. Each of these is a column, or stands for a value.
 */
export const hasLeftSince = (home: string, account: string, created: string) =>
  `exists (select from loss where loss.home = ${home} and loss.account = ${account} and loss.way <> 'GUEST' and loss.at >= ${created})`

/** The same for items on which the caller holds EDIT, without which nobody reads them. */
export function mayUndoSql(kinds: Kinds, callers: Caller[], bind: (value: unknown) => string) {
  const ways = callers.map(caller => {
    if (caller.isSystem) return 'true'
    const { email, workspace, account, isOwner } = caller
    const named = (isAuthor: boolean, isManaged: boolean) => {
      const fits = (level: Level | undefined) => !!level && allows('EDIT', level) !== isManaged
      return bind(kinds.all().flatMap(kind => (fits(levelFor(kind, caller, isAuthor)) ? kind.name : [])))
    }
    const entity = `doc->>'original_entity'`
    const here = bind(workspace)
    const manages = reachSql(caller, kinds.homesOf('TrashItem'), 'MANAGE', bind)
    const isTheirs = isOwner
      ? 'true'
      : `(author = ${bind(email)} or not ${hasLeftSince(here, bind(account), 'created')})`
    return `(coalesce(home, ${here}) = ${here} or partner = ${here}) and (
      doc->>'deleted_by' = ${bind(email)} or ${entity} = any(${named(false, false)})
      or author = ${bind(email)} and ${entity} = any(${named(true, false)})
      or ${entity} = any(${named(false, true)}) and ${manages}
    ) and ${isTheirs}`
  })
  return `(${ways.join(' or ')})`
}
