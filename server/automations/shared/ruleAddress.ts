import type { RecordOf } from '#common/core/records.ts'

/** Where people look after a rule. From there, whoever may open all automations is led on to them. */
export function ruleAddress(
  { id, process_form_id }: Pick<RecordOf<'AutomationRule'>, 'id' | 'process_form_id'>,
  run?: string,
) {
  const isDrawn = process_form_id && !run
  const query = new URLSearchParams({ tab: 'process', [isDrawn ? 'process' : 'rule']: id, ...(run && { run }) })
  return `/OfficeAutomation?${query.toString()}`
}
