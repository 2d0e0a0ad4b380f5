import { useAnswer } from '#client/core/data/useAnswer.ts'
import { readiness } from '#client/crm/commercial/approval/data.ts'

/** On what it depends whether a quotation can be issued, beside the quotation itself. */
const around: readonly string[] = ['CrmApprovalPolicy', 'CrmQuoteApproval', 'NumberingSeries', 'Organization']

/** Where a quotation stands, and what the person may do with it now. */
export const useReadiness = (record_id: string) =>
  useAnswer(
    () => readiness({ record_id }),
    ({ entity, id }) => (entity === 'CrmRecord' && id === record_id) || around.includes(entity ?? ''),
    record_id,
  )
