import { flattenActions } from '#common/automations/model/conditionGroups.ts'
import type { RecordOf } from '#common/core/records.ts'

type Process = Pick<RecordOf<'AutomationRule'>, 'process_form_id' | 'actions_json'>

/** The forms of a process, each once: the first begins it. */
export const processFormIds = ({ process_form_id, actions_json }: Process) => [
  ...new Set(
    [
      process_form_id,
      ...flattenActions(actions_json).map(({ type, params }) => type === 'request_form_response' && params.formId),
    ].filter((id): id is string => typeof id === 'string' && !!id),
  ),
]
