import { useAnswer } from '#client/core/data/useAnswer.ts'
import { callingChoices } from '#client/crm/messaging/telephony/data.ts'

/** Through which exchanges the person may call for a record, and whom. Nothing while `record_id` is missing. */
export const useCallingChoices = (record_id: string | undefined) =>
  useAnswer(
    async () => (record_id ? callingChoices({ record_id, __fresh: true }) : { connections: [], phones: [] }),
    ({ entity, id }) =>
      ['PbxConnection', 'PbxCallingPolicy', 'CrmCustomer', 'CrmConsent'].includes(entity) || id === record_id,
    record_id,
  )
