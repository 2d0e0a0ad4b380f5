import type { InputOf } from '#common/core/functions.ts'
import type * as functions from '#common/crm/messaging/phonebooks/functions.ts'
import type { Changing } from '#server/core/feature.ts'
import { saveCustomer } from '#server/crm/customers/shared/saveCustomer.ts'
import { vaultItemChanged } from '#server/crm/messaging/phonebooks/errors.ts'
import { isCurrentItem } from '#server/vault/shared/isCurrentItem.ts'

export async function importVaultPhone(
  { item_id: id, version, name, phone: value, country, duplicate_review }: InputOf<typeof functions.importVaultPhone>,
  c: Changing,
) {
  if (!(await isCurrentItem(c.queries, c.caller.account, { id, version }))) throw vaultItemChanged()
  const contact_points = [{ kind: 'PHONE' as const, value, country }]
  return saveCustomer({ kind: 'PERSON', name, contact_points, duplicate_review }, c)
}
