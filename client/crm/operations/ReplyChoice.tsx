import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useRecord } from '#client/core/data/useRecord.ts'
import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useText } from '#client/crm/operations/copy.ts'
import { listCustomerReplies } from '#client/crm/operations/data.ts'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'

interface ReplyChoiceProps {
  record_id: string
  /** What the customer was asked. */
  request_id?: string
  value: string
  onChange: (id: string) => void
}

/** So much of a message tells it from the others. */
const BEGINNING = 100

/** Which of the messages that have come since then answers what the customer was asked. */
export function ReplyChoice({ record_id, request_id, value, onChange }: ReplyChoiceProps) {
  const t = useText()
  const { instant } = useCrmFormatters()
  const { record: request } = useRecord('CrmServiceEvent', request_id)
  const { answer, error, reload } = useAnswer(
    () => listCustomerReplies({ record_id, __fresh: true }),
    ({ entity }) => entity === 'CrmMessage' || entity === 'CrmServiceCommitment',
    record_id,
  )
  return (
    <>
      <p className="text-muted">
        {t(
          'Confirm that the received message answers this specific request. Service time resumes from its recorded arrival in Ririda.',
        )}
      </p>
      {request && (
        <p>
          {t('Outstanding request')}: <CrmTime value={request.created_date} />
        </p>
      )}
      <ErrorNotice error={error} onRetry={reload} />
      {answer?.length === 0 && <p>{t('Nothing has come from the customer since then.')}</p>}
      {!!answer?.length && (
        <ChoiceField
          label={t('Received message')}
          placeholder={t('Choose message')}
          value={value}
          onChange={onChange}
          options={answer.map(({ id, at, text }) => [id, `${instant(at)} · ${text.slice(0, BEGINNING)}`] as const)}
        />
      )}
    </>
  )
}
