import type { Patch, RecordOf } from '#common/core/records.ts'
import type { Changing } from '#server/core/feature.ts'
import { customerArchived } from '#server/crm/customers/errors.ts'

type Change = (customer: RecordOf<'CrmCustomer'>) => Patch<'CrmCustomer'> | Promise<Patch<'CrmCustomer'>>

/** For whoever may edit a customer: changes them, unless they are archived. */
export const changeCustomer = (id: string, change: Change, c: Changing, revision?: string) =>
  c.asSystem.update(
    'CrmCustomer',
    id,
    customer => {
      if (customer.archived_at) throw customerArchived()
      return change(customer)
    },
    revision,
  )
