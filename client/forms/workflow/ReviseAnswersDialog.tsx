import { useRef, useState } from 'react'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { waitForFiles } from '#client/forms/filling/waitForFiles.ts'
import { FormFields } from '#client/forms/shared/FormFields.tsx'
import { FormRuntimeField } from '#client/forms/shared/FormRuntimeField.tsx'
import { useText } from '#client/forms/workflow/copy.ts'
import { reviseFormResponse } from '#client/forms/workflow/data.ts'
import { ResponsePayment } from '#client/forms/workflow/ResponsePayment.tsx'
import { RevisionReason } from '#client/forms/workflow/RevisionReason.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { isSame } from '#common/core/isSame.ts'
import {
  type FormAnswers,
  isFormFieldAnswerEmpty,
  type SignedSignature,
  unwrapFormAnswer,
} from '#common/forms/answers.ts'
import { checkFormAnswer } from '#common/forms/checkFormAnswers.ts'
import { formSchemaElements } from '#common/forms/schema.ts'
import { visibleFormFields } from '#common/forms/visibleFormFields.ts'
import type { FormResponseDetails } from '#common/forms/workflow/functions.ts'

const signerName = ({ signedByName, typedName }: SignedSignature) => signedByName || typedName

interface ReviseAnswersDialogProps {
  details: FormResponseDetails
  onClose: () => void
  /** Goes on with asking somebody else, where a signature went for which nobody can be asked again. */
  inviteSigner: () => void
}

/** Changes answers after the form was sent. What stood there before stays in the history. */
export function ReviseAnswersDialog({ details, onClose, inviteSigner }: ReviseAnswersDialogProps) {
  const t = useText()
  // What the person has looked at: if somebody else revises it meanwhile, the server refuses, and nothing typed is lost.
  const [{ response, version, access, form, payment_request: payment }] = useState(details)
  const request = useRequest('FORM_REVISION', response.id)
  const stored = response.submitted_data
  const [edits, setEdits] = useState<FormAnswers>({})
  const latest = useRef(edits) // files arrive after somebody has pressed the button
  const files = {
    key: `revision-${response.id}`,
    target: { purpose: 'form_answer', workspaceId: form.workspace_id },
  } as const
  const [reason, setReason] = useState('')
  const answerTo = (id: string) => (Object.hasOwn(edits, id) ? edits[id] : unwrapFormAnswer(stored[id]))
  const fields = visibleFormFields(version.schema_json, { ...stored, ...edits }).filter(({ id }) =>
    access.editable_field_ids.includes(id),
  )
  const priceId = version.schema_json.settings.payment?.field
  const saysPrice = fields.some(({ id }) => id === priceId)
  const problemOf = (field: (typeof fields)[number]) => checkFormAnswer(field, answerTo(field.id)).problem
  const changesOf = (edits: FormAnswers) =>
    Object.entries(edits).filter(([id, answer]) => !isSame(answer ?? null, unwrapFormAnswer(stored[id]) ?? null))
  const changed = changesOf(edits)
  const signatures = formSchemaElements(version.schema_json).filter(
    ({ id, type }) => type === 'SIGNATURE' && !isFormFieldAnswerEmpty(stored[id], type),
  )
  const isSignature = (id: string) => signatures.some(each => each.id === id)
  const lost = changed.some(([id]) => !isSignature(id))
    ? signatures.filter(({ id }) => access.final_signature_ids.includes(id) && !changed.some(([each]) => each === id))
    : []
  const leadsToSigner = useRef(false)
  const save = async () => {
    await waitForFiles(fields.flatMap(({ id, type }) => (type === 'FILE' ? `${files.key}:${id}` : [])))
    const answers = Object.fromEntries(changesOf(latest.current).map(([id, answer]) => [id, answer ?? null]))
    const revision = { responseId: response.id, expected_revision: response.content_revision, reason, answers }
    await request.send(reviseFormResponse, revision, form.name)
    leadsToSigner.current = lost.length > 0 && access.can_manage
  }
  return (
    <FormDialog
      title={t('Revise answers')}
      description={
        signatures.length > access.final_signature_ids.length &&
        t('Signatures that were given for the answers before are asked for again.')
      }
      saveLabel={t('Save')}
      // A postscript says something of the answers, and may leave them as they are.
      canSave={!!reason.trim() && !(changed.length && fields.some(problemOf))}
      save={save}
      request={request}
      onClose={() => (leadsToSigner.current ? inviteSigner() : onClose())}
      className="md:w-[640px]"
    >
      <FormFields>
        {fields.map(field => (
          <FormRuntimeField
            key={field.id}
            field={field}
            value={answerTo(field.id)}
            onChange={answer => setEdits((latest.current = { ...latest.current, [field.id]: answer }))}
            problem={Object.hasOwn(edits, field.id) ? problemOf(field) : undefined}
            workspaceId={form.workspace_id}
            files={files}
            isPaid={field.id === priceId}
          />
        ))}
      </FormFields>
      {saysPrice && payment && !['OPEN', 'ENDED'].includes(payment.status) && (
        <div>
          <ResponsePayment payment={payment} />
          <p>{t('What was paid stays as it is, whatever you change here.')}</p>
        </div>
      )}
      {lost.map(({ id, label }) => (
        <Notice key={id}>
          {t(
            'The signature of {0} goes, and nobody can ask them for it again. Somebody else can be invited to sign.',
            signerName(stored[id] as SignedSignature) || label,
          )}
        </Notice>
      ))}
      <RevisionReason value={reason} onChange={setReason} />
    </FormDialog>
  )
}
