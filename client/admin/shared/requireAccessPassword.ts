import { createDialog } from '#client/ui/kit/createDialog.ts'
import type { RecordOf } from '#common/core/records.ts'

const openAccessPasswordRequired = createDialog(() => import('#client/admin/password/AccessPasswordRequired.tsx'))

/**
 * Whether accounts can be made for people: they begin with the workspace's access password. If there is none yet, a dialog says so
 * and leads to where it is set.
 */
export function requireAccessPassword(workspace: Pick<RecordOf<'Workspace'>, 'login_password'>) {
  const isSet = !!workspace.login_password?.is_set
  if (!isSet) openAccessPasswordRequired()
  return isSet
}
