import { offerEvent } from '#server/automations/shared/events.ts'

offerEvent({
  of: 'AttendanceRecord',
  types: ['rollcall.started', 'rollcall.closed'],
  find: ({ action, changed }) =>
    action === 'created' ? ['rollcall.started'] : changed.clock_out_at ? ['rollcall.closed'] : [],
  async read({ id, workspaceId }, inside) {
    const [work] = await inside.list('AttendanceRecord', { query: { id } })
    if (!work) return
    const context = { workspace_id: workspaceId, member_email: work.employee_email, source_type: 'rollcall' }
    return { about: { kind: 'AttendanceRecord', id }, context }
  },
})
