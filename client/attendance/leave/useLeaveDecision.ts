import { useState } from 'react'
import { useText } from '#client/attendance/leave/copy.ts'
import { useNameList } from '#client/attendance/leave/useApprovalWords.ts'
import { approveLeaveRequest, cancelLeaveRequest, rejectLeaveRequest } from '#client/attendance/shared/leaveApi.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import type { ShownLeave } from '#common/attendance/leave/functions.ts'

export type LeaveAction = 'approve' | 'reject' | 'cancel'

/** Decides about one request at a time, and says what has come of it. `onDone` reads what is shown again. */
export function useLeaveDecision(onDone: () => void) {
  const t = useText()
  const list = useNameList()
  const { confirm } = useAppDialogs()
  const [deciding, setDeciding] = useState<{ id: string; type: LeaveAction }>()

  /** The teams and workspaces in which somebody still has to decide, as far as the person may know. */
  const openSteps = ({ approval_groups }: ShownLeave) =>
    list(approval_groups.flatMap(step => (step.status === 'PENDING' ? (step.team_name ?? step.workspace_name) : [])))

  const decisions = {
    async approve(seen: { id: string; expectedRevision: number }) {
      const { request, approved } = await approveLeaveRequest(seen)
      if (approved) return { title: t('Leave accepted'), description: t('All required leave approvals are complete.') }
      const names = openSteps(request)
      return {
        title: t('Your team approval was recorded'),
        description: names
          ? t('Still waiting for: {0}', names)
          : t('The request is continuing through its remaining approval steps.'),
      }
    },
    async reject(seen: { id: string; expectedRevision: number }) {
      const { request, completed } = await rejectLeaveRequest(seen)
      return completed
        ? { title: t('Leave rejected'), description: t('The request is now recorded as rejected in leave history.') }
        : {
            title: t('Your decision was recorded'),
            description: t('Another manager can still approve. Waiting for: {0}', openSteps(request)),
          }
    },
    async cancel(seen: { id: string; expectedRevision: number }) {
      const { request } = await cancelLeaveRequest(seen)
      return { title: request.status === 'CANCELLED' ? t('Leave cancelled') : t('Your leave has ended') }
    },
  }
  const failures = {
    approve: t('Could not accept leave'),
    reject: t('Could not reject leave'),
    cancel: t('Could not cancel leave'),
  }

  async function decide(type: LeaveAction, { id, revision, status, start_date }: ShownLeave) {
    if (deciding) return
    const isUnderWay = status === 'APPROVED' && Date.parse(start_date) <= Date.now()
    if (
      type === 'cancel' &&
      !(await confirm({
        title: isUnderWay ? t('End your leave now?') : t('Cancel this leave?'),
        description: isUnderWay
          ? t('You count as back from this moment on.')
          : t('Whoever has decided about it is told.'),
        confirmLabel: isUnderWay ? t('End leave') : t('Cancel leave'),
        cancelLabel: t('Keep it'),
        tone: 'danger',
      }))
    )
      return
    setDeciding({ id, type })
    try {
      toast(await decisions[type]({ id, expectedRevision: revision }))
    } catch (error) {
      toast({ variant: 'destructive', title: failures[type], description: localizeUiError(error) })
    }
    // Also after a refusal: somebody else may have been first.
    onDone()
    setDeciding(undefined)
  }
  return { deciding, decide }
}
