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
  const { confirm, prompt } = useAppDialogs()
  const [isBusy, setIsBusy] = useState(false)
  const isActive = status === 'active'

  async function change() {
    const answer = isActive
      ? await prompt({
          title: t('Suspend {0}?', name),
          description: t('Its people are shut out at once. Nothing in it is lost.'),
          inputLabel: t('What they read about it'),
          confirmLabel: t('Suspend'),
        })
      : await confirm({
          title: t('Reactivate {0}?', name),
          description: t('Its people can go on where they were.'),
          confirmLabel: t('Reactivate'),
        })
    if (answer === null || answer === false || isBusy) return
    setIsBusy(true)
    const next = isActive ? ({ status: 'suspended', reason: String(answer) } as const) : ({ status: 'active' } as const)
    await attempt(() => platformAdmin.updateWorkspaceStatus({ id, ...next }), {
      failed: t('{0} stays as it was', name),
    })
    setIsBusy(false)
  }
  return { canChange: mayOperate(role, 'suspendWorkspaces') && !isStaffWorkspace, isBusy, change }
}
