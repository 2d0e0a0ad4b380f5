import { useText } from '#client/attendance/leave/copy.ts'
import { formatLeaveRemaining } from '#client/attendance/leave/formatLeaveRemaining.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import type { LeaveApprovalGroup, LeaveOutlook } from '#common/attendance/leave/functions.ts'
import type { ApprovalKind } from '#common/attendance/leave/records.ts'
import { toPersianDigits } from '#common/core/text/numbers.ts'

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

const MOST_NAMES = 5

/** Says what there is to know before somebody decides: "Takes 5d of 11d left in 2027", "Also away then: Sara". */
export function useOutlookWords() {
  const t = useText()
  const { language } = useLanguage()
  const list = useNameList()
  const say = (minutes: number) => formatLeaveRemaining({ remaining_minutes: minutes }, language)
  return (outlook: LeaveOutlook | undefined) => {
    if (!outlook) return []
    const { balances, away, shifts } = outlook
    const more = away.length - MOST_NAMES
    const names = list(away.slice(0, MOST_NAMES))
    return [
      ...balances.map(({ asked_minutes, remaining_minutes, year }) =>
        t(
          'Takes {0} of {1} left in {2}',
          say(asked_minutes),
          say(remaining_minutes),
          language === 'fa' ? toPersianDigits(String(year)) : String(year),
        ),
      ),
      ...(shifts ? [t('Shifts planned for them then: {0}', shifts)] : []),
      !names
        ? t('Nobody else is away then')
        : more > 0
          ? t('Also away then: {0} and {1} more', names, more)
          : t('Also away then: {0}', names),
    ]
  }
}
