import type { SharingSwitches } from '#common/admin/sharingSwitches.ts'
import type { AskedAccess } from '#common/sharing/records.ts'

/** Whether the owner lets people ask for this. */
export const mayRequest = (rules: SharingSwitches, action: AskedAccess) =>
  rules.request_access && (action === 'VIEW' || rules.request_edit_access_view_only)
