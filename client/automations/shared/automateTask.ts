import { openRuleEditor } from '#client/automations/shared/openRuleEditor.ts'
import type { RecordOf } from '#common/core/records.ts'

/** Begins a rule for the list of a task, and tries it on that task. */
export const automateTask = ({ id, title, workspace_id, list_id }: RecordOf<'Task'>) =>
  openRuleEditor({
    workspaceId: workspace_id ?? '',
    start: list_id ? { scope_type: 'LIST', scope_id: list_id } : {},
    sampleTask: { id, title },
  })
