import { useAnswer } from '#client/core/data/useAnswer.ts'
import { refusalCode, refusalStatus } from '#client/core/http/requestErrors.ts'
import { ClosedForm } from '#client/forms/filling/ClosedForm.tsx'
import { useText } from '#client/forms/filling/copy.ts'
import { getFormToSign, signForm } from '#client/forms/filling/data.ts'
import { AssignedField } from '#client/forms/workflow/AssignedField.tsx'
import { FormCorrespondenceDetails } from '#client/forms/workflow/FormCorrespondenceDetails.tsx'
import { ResponseSheet } from '#client/forms/workflow/ResponseSheet.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { formSchemaElements } from '#common/forms/schema.ts'
import type { CompletedField } from '#common/forms/workflow/functions.ts'

/** A response for somebody from outside who signs it, and afterwards sees it signed. */
export function SignByLink({ token }: { token: string }) {
  const t = useText()
  const { answer: context, error, reload, refresh } = useAnswer(() => getFormToSign(token))
  if (refusalStatus(error) === 404) return <ClosedForm />
  if (!context) return <UnreadRecords error={(error as Error) ?? null} reload={reload} />

  const { version, assignment, response, already_submitted } = context
  const element = formSchemaElements(version.schema_json).find(({ id }) => id === assignment.field_id)
  const sign = async (given: CompletedField) => {
    try {
      return await signForm(token, given)
    } catch (problem) {
      if (refusalCode(problem) === 'RESPONSE_REVISED') refresh()
      throw problem
    }
  }
  return (
    <div className="filling-sheet">
      <FormCorrespondenceDetails response={response} />
      <ResponseSheet details={context} except={already_submitted || !element ? [] : [element.id]} />
      {already_submitted && <Notice tone="success">{t('Your signature has arrived.')}</Notice>}
      {!already_submitted && element && (
        <AssignedField
          assignment={assignment}
          element={element}
          revision={response.content_revision}
          sendByLink={sign}
          onDone={refresh}
        />
      )}
    </div>
  )
}
