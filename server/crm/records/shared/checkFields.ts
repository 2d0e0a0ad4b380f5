import { isSame } from '#common/core/isSame.ts'
import { closedFields, hiddenNames, isNeededFirst } from '#common/crm/governance/fieldAccess.ts'
import { emptyOf, type FieldKind, fieldsOf } from '#common/crm/records/fields.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { exportClosed, fieldLocked } from '#server/crm/records/errors.ts'

/**
 * Refuses what the role of the caller keeps them from changing. Whoever adds something says what it can not be without, such as its title:
 * `before` is missing then.
 */
export function checkFields({ caller }: Pick<Changing, 'caller'>, kind: FieldKind, next: object, before?: object) {
  const locked = closedFields(caller.permissions, 'write')
  if (!locked.length) return
  const values = next as Record<string, unknown>
  for (const field of fieldsOf(kind, { locked })) {
    const { name, isLocked, begins = emptyOf(field) } = field
    if (!isLocked || values[name] === undefined) continue
    if (!before && isNeededFirst(field)) continue
    const stands = before ? (before as typeof values)[name] : begins
    if (!isSame(heldIn(values[name]), heldIn(stands))) throw fieldLocked()
  }
}

/** Refuses whatever somebody says of a field that they do not see, or they would find out by guesses what it holds. */
export function checkSeen({ caller }: Pick<Changing, 'caller'>, kind: FieldKind, typed: object) {
  const values = typed as Record<string, unknown>
  if (hiddenNames(caller.permissions, [kind]).some(name => values[name] !== undefined)) throw fieldLocked()
}

/** An empty text or list is nothing. */
const heldIn = (value: unknown) => (Array.isArray(value) && !value.length ? null : value || null)

/** Refuses to let these fields out of the CRM for somebody whose role keeps them from that. */
export function checkExport({ caller }: Pick<Reading, 'caller'>, names: readonly string[]) {
  if (closedFields(caller.permissions, 'export').some(name => names.includes(name))) throw exportClosed()
}

/** Refuses whoever may not change a field at all, such as to make an offer without its amount. */
export function checkField({ caller }: Pick<Changing, 'caller'>, name: string) {
  if (closedFields(caller.permissions, 'write').includes(name)) throw fieldLocked()
}
