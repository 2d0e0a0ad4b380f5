import type { RecordOf } from '#common/core/records.ts'
import type { Reading } from '#server/core/feature.ts'

/** The approvals for which the form itself asks. Those that others add later stand behind them. */
export async function findFormApprovals(
  inside: Pick<Reading, 'list'>,
  { id: response_id, version_id }: RecordOf<'FormResponse'>,
) {
  const [version] = await inside.list('FormVersion', { query: { id: version_id } })
  const limit = version?.schema_json.settings.workflow?.approvers?.length
  return limit ? inside.list('FormApproval', { query: { response_id }, sort: 'order', limit }) : []
}
