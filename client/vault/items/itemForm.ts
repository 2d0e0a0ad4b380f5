import { fieldsOfType, textOf, type VaultField } from '#client/vault/items/vaultFields.ts'
import type { VaultItemRow, VaultPayload } from '#client/vault/shared/vaultState.ts'
import { isSame } from '#common/core/isSame.ts'
import type { VaultItemType, VaultScope } from '#common/vault/vault.ts'

/** A field that somebody has added to an item. */
export interface VaultCustomField {
  type: string
  label: string
  value: unknown
  /** For a choice: a list, or one text with an option a line. */
  options?: string[] | string
}

/** An item while it is written. */
export interface ItemForm {
  type: VaultItemType
  /** Of all types, so that whoever changes the type and back again finds what they had typed. */
  fields: Partial<Record<VaultField | 'title', string>>
  tags: string[]
  customFields: VaultCustomField[]
  scope: VaultScope
  workspaceId: string | null
}

const isCustomField = (value: unknown): value is VaultCustomField =>
  !!value && typeof value === 'object' && 'type' in value && typeof value.type === 'string'

export const customFieldsOf = ({ customFields }: VaultPayload): VaultCustomField[] =>
  Array.isArray(customFields)
    ? customFields.filter(isCustomField).map(field => ({ ...field, label: textOf(field.label) }))
    : []

export function toForm(item?: VaultItemRow): ItemForm {
  if (!item) return { type: 'ACCOUNT', fields: {}, tags: [], customFields: [], scope: 'PERSONAL', workspaceId: null }
  const { type, payload, tags, scope, workspaceId } = item
  const names = ['title', ...fieldsOfType[type]] as const
  return {
    type,
    fields: Object.fromEntries(names.map(name => [name, textOf(payload[name])])),
    tags,
    customFields: customFieldsOf(payload),
    scope,
    workspaceId,
  }
}

/** What is stored. Fields of which this build knows nothing stay as they are. */
export const toPayload = ({ type, fields, tags, customFields }: ItemForm, before: VaultPayload = {}): VaultPayload => ({
  ...before,
  title: fields.title?.trim() ?? '',
  ...Object.fromEntries(fieldsOfType[type].map(name => [name, fields[name] ?? ''])),
  tags,
  customFields,
})

/** Of three versions the one that somebody has changed, and where both have, one's own. */
const choose = <Value>(base: Value, mine: Value, theirs: Value) => (isSame(base, mine) ? theirs : mine)

/** Lists grow together: what either has added is there, and what either has taken away is gone. */
function mergeLists<Entry>(base: Entry[], mine: Entry[], theirs: Entry[]) {
  const has = (list: Entry[], entry: Entry) => list.some(other => isSame(other, entry))
  const kept = mine.filter(entry => has(theirs, entry) || !has(base, entry))
  return [...kept, ...theirs.filter(entry => !has(base, entry) && !has(mine, entry))]
}

/**
 * Brings together what two people have made of one item. `theirs` names the fields that both have changed, with what the other has
 * written there. Of an added field that both have changed both versions stand in the list.
 */
export function mergeForms(base: ItemForm, mine: ItemForm, newer: ItemForm) {
  const names = ['title', ...fieldsOfType[mine.type]] as const
  const theirs: ItemForm['fields'] = {}
  const fields = { ...mine.fields }
  for (const name of names) {
    const [before = '', own = '', other = ''] = [base.fields[name], mine.fields[name], newer.fields[name]]
    fields[name] = choose(before, own, other)
    if (own !== before && other !== before && own !== other) theirs[name] = other
  }
  const form: ItemForm = {
    ...mine,
    fields,
    tags: mergeLists(base.tags, mine.tags, newer.tags),
    customFields: mergeLists(base.customFields, mine.customFields, newer.customFields),
    scope: choose(base.scope, mine.scope, newer.scope),
    workspaceId: choose(base.workspaceId, mine.workspaceId, newer.workspaceId),
  }
  return { form, theirs }
}
