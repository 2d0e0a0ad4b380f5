import { useAnswer } from '#client/core/data/useAnswer.ts'
import { readProperties } from '#client/crm/properties/data.ts'
import type { Holding } from '#client/crm/properties/openPropertyValue.ts'

/** What something holds in its properties, read again whenever somebody fills one in or defines another. */
export const usePropertyRows = ({ target_kind, target_id }: Holding) =>
  useAnswer(
    () => readProperties({ target_kind, target_id, __fresh: true }),
    // Whoever fills one in has the server tell of what holds it.
    ({ id, entity }) =>
      id === target_id ||
      entity === 'CrmProperty' ||
      // What a record shows can depend on its customer.
      (entity === 'CrmCustomer' && target_kind === 'CrmRecord'),
    target_id,
  )
