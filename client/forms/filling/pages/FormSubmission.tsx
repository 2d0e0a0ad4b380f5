import '#client/forms/filling/Filling.css'
import { useState } from 'react'
import { Navigate, useSearchParams } from 'react-router'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { draftKey } from '#client/core/device/drafts.ts'
import { refusalStatus } from '#client/core/http/requestErrors.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { ClosedForm } from '#client/forms/filling/ClosedForm.tsx'
import { useText } from '#client/forms/filling/copy.ts'
import { getFormForSubmission, submitFormResponse } from '#client/forms/filling/data.ts'
import { FormPreview } from '#client/forms/filling/FormPreview.tsx'
import { FormSent } from '#client/forms/filling/FormSent.tsx'
import { SignByLink } from '#client/forms/filling/SignByLink.tsx'
import { WhichRequest } from '#client/forms/filling/WhichRequest.tsx'
import { FillInForm } from '#client/forms/shared/FillInForm.tsx'
import { getFormWork } from '#client/forms/workflow/data.ts'
import { ResponseViewer } from '#client/forms/workflow/ResponseViewer.tsx'
import { OfficialNumber } from '#client/office/shared/OfficialNumber.tsx'
import { toast } from '#client/ui/feedback/toast.ts'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import type { SentResponse } from '#common/forms/submissions/functions.ts'

const PROCESSES = '/OfficeAutomation?tab=process'

/** Where a form is filled in within the workspace, and where somebody outside signs by a link. */
export default function FormSubmission() {
  const [query] = useSearchParams()
  const { user } = useAuth()
  const [previewId, assignmentId, token, formId] = ['previewId', 'assignmentId', 'signToken', 'formId'].map(
    name => query.get(name) ?? '',
  ) as [string, string, string, string]
  return (
    <main key={`${query} ${user?.id}`} className="filling" data-public={token ? true : undefined}>
      {previewId ? (
        <FormPreview id={previewId} />
      ) : token ? (
        <SignByLink token={token} />
      ) : assignmentId ? (
        <AskedFor assignmentId={assignmentId} />
      ) : (
        <WholeForm formId={formId} next={query.get('from') === 'automation' ? PROCESSES : undefined} />
      )}
    </main>
  )
}

/** What somebody was asked for: a whole form, or one field of a response. */
function AskedFor({ assignmentId }: { assignmentId: string }) {
  const { answer: work, error, reload } = useAnswer(() => getFormWork({ assignmentId, __fresh: true }))
  if (isClosed(error)) return <ClosedForm />
  if (!work) return <UnreadRecords error={(error as Error) ?? null} reload={reload} />
  const { response_id, status } = work.assignment
  if (!response_id)
    return status === 'PENDING' ? (
      <WholeForm assignmentId={assignmentId} instruction={work.assignment.instruction} />
    ) : (
      <ClosedForm />
    )
  if (work.is_summary) return <ClosedForm />
  return (
    <div className="filling-sheet">
      <ResponseViewer responseId={response_id} missing={<ClosedForm />} />
    </div>
  )
}

const isClosed = (error: unknown) => [403, 404, 409].includes(refusalStatus(error) ?? 0)

interface WholeFormProps {
  formId?: string
  assignmentId?: string
  /** What they should know before they begin, such as what others have answered. */
  instruction?: string
  /** Where whoever has sent it goes on. */
  next?: string
}

function WholeForm({ next, instruction, ...asked }: WholeFormProps) {
  const t = useText()
  const tellOfBeginning = ({ numbers }: SentResponse) =>
    toast({
      title: t('The process has begun.'),
      description: numbers.length > 0 && (
        <>
          {t('Your number:')} <OfficialNumber>{numbers.join(' · ')}</OfficialNumber>
        </>
      ),
    })
  const { user } = useAuth()
  const [sent, setSent] = useState<SentResponse>()
  const { answer: open, error, reload, refresh } = useAnswer(() => getFormForSubmission({ ...asked, __fresh: true }))
  if (sent && next && !sent.checkout_url) return <Navigate to={next} replace />
  if (sent && open)
    return (
      <FormSent
        name={open.form.name}
        numbers={sent.numbers}
        checkout_url={sent.checkout_url}
        responseId={sent.id}
        onAgain={asked.assignmentId ? undefined : () => setSent(undefined)}
      />
    )
  if (isClosed(error)) return <ClosedForm error={error} />
  if (!open) return <UnreadRecords error={(error as Error) ?? null} reload={reload} />

  if (open.requests) return <WhichRequest name={open.form.name} requests={open.requests} />

  const { assignmentId } = asked
  const workspaceId = open.form.workspace_id
  return (
    <FillInForm
      {...open}
      instruction={instruction}
      email={user?.email}
      workspaceId={workspaceId}
      keptAs={draftKey('form-answers', open.form.id, assignmentId ?? '')}
      files={{ key: `form-${open.form.id}`, target: { purpose: 'form_answer', workspaceId } }}
      send={request => submitFormResponse({ ...request, assignmentId })}
      onPriceChanged={refresh}
      onSent={sent => {
        setSent(sent)
        if (next) tellOfBeginning(sent)
      }}
    />
  )
}
