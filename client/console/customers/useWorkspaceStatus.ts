import { useState } from 'react'
import { useText } from '#client/console/customers/copy.ts'
import { platformAdmin } from '#client/console/data.ts'
import { useOperatorRole } from '#client/console/shared/useOperatorRole.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import { mayOperate } from '#common/access/operators.ts'
import type { WorkspaceSummary } from '#common/console/functions.ts'

/** Suspends a workspace or opens it again, once the operator is sure. */
export function useWorkspaceStatus({ id, name, status, isStaffWorkspace }: WorkspaceSummary) {
  const t = useText()
  const role = useOperatorRole()
  const { confirm } = useAppDialogs()
  const [isBusy, setIsBusy] = useState(false)
  const isActive = status === 'active'

  async function change() {
    const isSure = await confirm({
      title: isActive ? t('Suspend {0}?', name) : t('Reactivate {0}?', name),
      description: isActive
        ? t('Its people are shut out at once, and read why. Nothing in it is lost.')
        : t('Its people can go on where they were.'),
      confirmLabel: isActive ? t('Suspend') : t('Reactivate'),
      tone: isActive ? 'danger' : 'default',
    })
    if (!isSure || isBusy) return
    setIsBusy(true)
    await attempt(() => platformAdmin.updateWorkspaceStatus({ id, status: isActive ? 'suspended' : 'active' }), {
      failed: t('{0} stays as it was', name),
    })
    setIsBusy(false)
  }
  return { canChange: mayOperate(role, 'suspendWorkspaces') && !isStaffWorkspace, isBusy, change }
}
