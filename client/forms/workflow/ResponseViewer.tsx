import './Workflow.css'
import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { refusalStatus } from '#client/core/http/requestErrors.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useTaskBackground } from '#client/core/tasks/useTaskBackground.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { OwnDecision } from '#client/forms/workflow/ApprovalSteps.tsx'
import { AssignedField } from '#client/forms/workflow/AssignedField.tsx'
import { useText } from '#client/forms/workflow/copy.ts'
import { FieldAssignment } from '#client/forms/workflow/FieldAssignment.tsx'
import { FormCorrespondenceDetails } from '#client/forms/workflow/FormCorrespondenceDetails.tsx'
import { ResponseRoutingSection } from '#client/forms/workflow/ResponseRoutingSection.tsx'
import { ResponseSheet } from '#client/forms/workflow/ResponseSheet.tsx'
import { useFormResponse } from '#client/forms/workflow/useFormResponse.ts'
import { ResponseNames, usePeopleNames } from '#client/forms/workflow/usePeopleNames.ts'
import { useResponseOutput } from '#client/forms/workflow/useResponseOutput.ts'
import { taskAddress } from '#client/tasks/shared/openTask.ts'
import { RiridaDownload } from '#client/ui/icons/RiridaDownload.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { usePhoneLayout } from '#client/ui/viewport/usePhoneLayout.ts'
import { normalizeEmail } from '#common/access/principals.ts'
import { isFormAnswerUnset } from '#common/forms/answers.ts'
import { type FormElement, formSchemaElements, isLayoutField } from '#common/forms/schema.ts'
import type { FormResponseDetails } from '#common/forms/workflow/functions.ts'

interface ResponseViewerProps {
  responseId: string
  /** Stands here if the response is gone, or closed to the person by now. */
  missing: ReactNode
  /** Leads to where the person came from. */
  back?: ReactNode
}

/** A response as a document, with its way through people beside it and all that its reader can do about it. */
export function ResponseViewer({ responseId, missing, back }: ResponseViewerProps) {
  const { details, error, reload } = useFormResponse(responseId)
  if ([403, 404].includes(refusalStatus(error) ?? 0)) return missing
  if (!details) return <UnreadRecords error={(error as Error) ?? null} reload={reload} />
  return (
    <ResponseNames value={details.names}>
      <OpenedResponse details={details} reload={reload} back={back} />
    </ResponseNames>
  )
}

function OpenedResponse({
  details,
  reload,
  back,
}: {
  details: FormResponseDetails
  reload: () => void
  back?: ReactNode
}) {
  const t = useText()
  const { user } = useAuth()
  const { formatDate } = useDates()
  const nameOf = usePeopleNames()
  const isPhone = usePhoneLayout()
  const { response, form, version, correction, access, approvals, field_assignments: assignments } = details
  const own = normalizeEmail(user?.email)
  const letter = response.correspondence
  const title = letter?.subject || form.name

  const elements = formSchemaElements(version.schema_json)
  const asked = assignments.flatMap(assignment => {
    const { status, assignee_email, external_signer, field_id } = assignment
    const element = elements.find(({ id }) => id === field_id)
    const isOwn = status === 'PENDING' && assignee_email === own && !external_signer
    return isOwn && element ? [{ assignment, element }] : []
  })
  const decision = approvals.find(({ status, reviewer_email }) => status === 'PENDING' && reviewer_email === own)

  function drawBelow(element: FormElement) {
    const { id, type } = element
    if (isLayoutField(type) || type === 'REGISTRATION_NUMBER') return
    const assignment = assignments.find(({ field_id }) => field_id === id)
    if (!assignment && (!access.can_manage || !isFormAnswerUnset(response.submitted_data[id]))) return
    return <FieldAssignment details={details} element={element} assignment={assignment} reload={reload} />
  }

  return (
    <article className="response">
      <div className="response-panes">
        <div className="response-open">
          <ResponseBar details={details} title={title} reload={reload} back={back} />
          <div className="response-body">
            <h1 className="type-h2">
              <bdi>{title}</bdi>
            </h1>
            <p className="response-by">
              <b>
                <bdi>{response.submitted_by ? nameOf(response.submitted_by) : t('Anonymous respondent')}</bdi>
              </b>{' '}
              {formatDate(response.created_date, { dateStyle: 'medium', timeStyle: 'short' })}
            </p>
            {/* Whoever looks after it reads so beside its numbers. */}
            {response.corrected_by && !details.registration_state && (
              <Notice
                action={
                  correction && (
                    <Button variant="link" asChild>
                      <Link to={createPageUrl('FormResponseViewer', { response_id: correction })}>
                        {t('Open the correction')}
                      </Link>
                    </Button>
                  )
                }
              >
                {t('This was corrected, and stays as it is.')}
              </Notice>
            )}
            <FormCorrespondenceDetails response={{ correspondence: letter && { ...letter, subject: '' } }} />
            {asked.map(({ assignment, element }) => (
              <AssignedField
                key={assignment.id}
                assignment={assignment}
                element={element}
                revision={response.content_revision}
                onDone={reload}
              />
            ))}
            <ResponseSheet
              details={details}
              title={title}
              except={asked.map(({ element }) => element.id)}
              drawBelow={drawBelow}
            />
          </div>
        </div>
        <ResponseRoutingSection details={details} reload={reload} hasDecisionElsewhere={isPhone} />
      </div>
      {isPhone && decision && (
        <footer className="response-foot">
          <OwnDecision approval={decision} revision={response.content_revision} onDecided={reload} />
        </footer>
      )}
    </article>
  )
}

interface ResponseBarProps {
  details: FormResponseDetails
  title: string
  reload: () => void
  back?: ReactNode
}

function ResponseBar({ details, title, reload, back }: ResponseBarProps) {
  const t = useText()
  const taskModalBackground = useTaskBackground()
  const { isPrinting, print, isMaking, makeTask } = useResponseOutput(details, title, reload)
  const { response, access, task } = details
  return (
    <header className="response-bar">
      {back}
      <ul aria-label={t('Official references')} className="response-numbers">
        {response.registration_refs?.map(({ issued_registration_id, number }) => (
          <li key={issued_registration_id || number}>
            <bdi dir="ltr">{number}</bdi>
          </li>
        ))}
      </ul>
      {task ? (
        <Button variant="secondary" size="sm" asChild>
          <Link to={taskAddress(task.id)} state={{ taskModalBackground }}>
            {t('Open task')}
          </Link>
        </Button>
      ) : (
        access.can_make_task && (
          <Button variant="secondary" size="sm" busy={isMaking} onClick={() => void makeTask()}>
            {t('Create task')}
          </Button>
        )
      )}
      <Button variant="ghost" size="sm" aria-label={t('Download PDF')} busy={isPrinting} onClick={() => void print()}>
        <RiridaDownload size={16} aria-hidden /> {t('PDF')}
      </Button>
    </header>
  )
}
