import { entities } from '#client/core/data/entities.ts'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useText } from '#client/forms/lists/copy.ts'
import { countFormResponses, deleteForm } from '#client/forms/lists/data.ts'
import { useRequestsEnd } from '#client/forms/lists/useRequestsEnd.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import type { RecordOf } from '#common/core/records.ts'

interface DeleteFormDialogProps {
  form: Pick<RecordOf<'Form'>, 'id' | 'name' | 'is_archived'>
  onClose: () => void
}

/** Asks before a form goes with all that people have sent, and offers to keep that. */
export function DeleteFormDialog({ form: { id, name, is_archived }, onClose }: DeleteFormDialogProps) {
  const t = useText()
  const { answer, error, reload } = useAnswer(
    () => countFormResponses({ form_id: id, __fresh: true }),
    ({ entity }) => entity === 'FormResponse' || entity === 'FormAssignment',
  )
  const requestsEnd = useRequestsEnd()
  const { responses = 0, requests = 0 } = answer ?? {}
  const remove = () =>
    attempt(() => deleteForm({ form_id: id }), { done: t('Form deleted'), failed: t('Could not delete form') })
  return (
    <FormDialog
      title={t('Delete form')}
      description={name}
      tone="danger"
      saveLabel={t('Delete')}
      canSave={!!answer}
      save={remove}
      otherAction={
        is_archived
          ? undefined
          : { label: t('Archive form'), does: () => entities.Form.update(id, { is_archived: true }) }
      }
      onClose={onClose}
    >
      {answer ? (
        <p>
          {t('Nobody can fill it in any more.')} {responses === 1 && t('Its response is deleted with it.')}
          {responses > 1 && t('Its {0} responses are deleted with it.', responses)}{' '}
          {responses > 0 &&
            (is_archived ? t('As long as it is archived, they stay.') : t('If you archive it, they stay.'))}{' '}
          {requests > 0 && requestsEnd(requests)}
        </p>
      ) : (
        <UnreadRecords error={(error as Error) ?? null} reload={reload} />
      )}
    </FormDialog>
  )
}
