/** What the server adds to every record, for one that is nowhere stored and only shows in a preview. */
export function sampleRecord(id: string, moment = new Date()) {
  const date = moment.toISOString()
  return {
    id,
    workspace_id: null,
    created_by: '',
    created_date: date,
    updated_date: date,
    record_revision: date,
  }
}
