import { stepOf } from '#common/automations/catalogue/actions.ts'
import { flattenActions } from '#common/automations/model/conditionGroups.ts'
import type { RecordOf } from '#common/core/records.ts'

/** Whether the copy of a rule begins switched off: customers would get everything twice until somebody has changed it. */
export const isCopiedOff = ({
  is_active,
  actions_json,
}: Pick<RecordOf<'AutomationRule'>, 'is_active' | 'actions_json'>) =>
  is_active && flattenActions(actions_json).some(({ type }) => stepOf(type)?.writesToCustomer)
