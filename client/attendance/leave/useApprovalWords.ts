import { useText } from '#client/attendance/leave/copy.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import type { LeaveApprovalGroup } from '#common/attendance/leave/functions.ts'
import type { ApprovalKind } from '#common/attendance/leave/records.ts'

/** Names one after the other, as the language separates them. */
export function useNameList() {
  const { language } = useLanguage()
  return (names: readonly string[]) => names.join(language === 'fa' ? '، ' : ', ')
}

/** Says where a step stands: "Approved by Sara", "Waiting for HR: Sara". */
export function useApprovalWords() {
  const t = useText()
  const list = useNameList()
  const kinds = {
    TEAM_LEADER: t('a team manager'),
    HR: t('HR'),
    ADMIN: t('a workspace admin'),
    OWNER: t('the workspace owner'),
  } satisfies Record<ApprovalKind, string>
  return ({ status, decisions, approval_kind, is_actionable, waiting_for }: LeaveApprovalGroup) => {
    const kind = kinds[approval_kind]
    if (status === 'PENDING')
      return is_actionable
        ? t('Waiting for {0}: {1}', kind, list(waiting_for))
        : t('Next after team approval: {0}', kind)
    const who = list(decisions.flatMap(each => (each.status === status ? each.approver_name : [])))
    if (status === 'APPROVED') return who ? t('Approved by {0}', who) : t('Approved')
    return who ? t('Declined by {0}', who) : t('Declined')
  }
}
