import { useRecords } from '#client/core/data/useRecords.ts'
import { findApprovalReasons } from '#common/crm/commercial/approval/findApprovalReasons.ts'

/**
 * What speaks for an approval of a quotation, also while somebody writes it, by the rules of now: nothing if it needs none, and an empty
 * list where all quotations need one.
 */
export function useApprovalReasons(offered: Parameters<typeof findApprovalReasons>[1]) {
  const { records } = useRecords('CrmApprovalPolicy', { limit: 1 })
  return findApprovalReasons(records[0]?.current, offered)
}
