import { useRef, useState } from 'react'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { waitForFiles } from '#client/forms/filling/waitForFiles.ts'
import { FormFields } from '#client/forms/shared/FormFields.tsx'
import { FormRuntimeField } from '#client/forms/shared/FormRuntimeField.tsx'
import { UnheardSending } from '#client/forms/shared/UnheardSending.tsx'
import { useText } from '#client/forms/workflow/copy.ts'
import { completeFormField } from '#client/forms/workflow/data.ts'
import { useLeaveQuestion } from '#client/ui/feedback/useLeaveQuestion.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { showWrongField } from '#client/ui/kit/showWrongField.ts'
import type { RecordOf } from '#common/core/records.ts'
import { isFormFieldAnswerEmpty } from '#common/forms/answers.ts'
import { checkFormAnswer } from '#common/forms/checkFormAnswers.ts'
import type { FormElement } from '#common/forms/schema.ts'
import type { CompletedField } from '#common/forms/workflow/functions.ts'

interface AssignedFieldProps {
  assignment: Pick<RecordOf<'FormAssignment'>, 'id'> & Partial<Pick<RecordOf<'FormAssignment'>, 'workspace_id'>>
  element: FormElement
  /** The `content_revision` of the response beside which it stands. */
  revision: number
  onDone: () => void
  /** For somebody from outside, who has a link instead of an account. */
  sendByLink?: (input: CompletedField) => Promise<unknown>
}

/** The one field that somebody is asked for. */
export function AssignedField({ assignment, element, revision, onDone, sendByLink }: AssignedFieldProps) {
  const t = useText()
  const request = useRequest('FORM_ASSIGNMENT', assignment.id)
  const [answer, setAnswer] = useState<unknown>()
  const latest = useRef(answer) // files arrive after somebody has pressed the button
  const [isWaiting, setWaiting] = useState(false)
  const files = {
    key: `form-${assignment.id}`,
    target: { purpose: 'form_answer', workspaceId: assignment.workspace_id },
  } as const
  const [problem, setProblem] = useState<unknown>()
  const isEmpty = isFormFieldAnswerEmpty(answer, element.type)
  const [isSent, setSent] = useState(false)
  useLeaveQuestion(!isEmpty && !isSent, { isByQuery: true })
  const wrong = isEmpty ? undefined : checkFormAnswer(element, answer).problem

  function end() {
    setSent(true)
    onDone()
  }

  async function send() {
    if (isWaiting) return
    setProblem(undefined)
    setWaiting(true)
    try {
      if (element.type === 'FILE') await waitForFiles([`${files.key}:${element.id}`])
      const given = { answer: latest.current, reviewed_revision: revision }
      if (sendByLink) await request.send(sendByLink, given, element.label)
      else await request.send(completeFormField, { assignmentId: assignment.id, ...given }, element.label)
      end()
    } catch (error) {
      setProblem(error)
    } finally {
      setWaiting(false)
    }
  }
  return (
    <form
      noValidate
      className="form-turn"
      onSubmit={event => {
        event.preventDefault()
        if (!showWrongField(event.currentTarget)) void send()
      }}
    >
      <fieldset disabled={!!request.open} className="contents">
        <FormFields>
          <FormRuntimeField
            field={{ ...element, width: 4, required: true }}
            value={answer}
            onChange={answer => setAnswer((latest.current = answer))}
            problem={wrong}
            workspaceId={assignment.workspace_id}
            isPublic={!!sendByLink}
            files={files}
          />
        </FormFields>
      </fieldset>
      <ErrorNotice error={problem} />
      {request.open ? (
        <UnheardSending open={request.open} sendAgain={request.sendAgain} onArrived={end} />
      ) : (
        <Button busy={request.isSending || isWaiting} disabled={isEmpty || !!wrong}>
          {element.type === 'SIGNATURE' ? t('Sign') : t('Submit')}
        </Button>
      )}
    </form>
  )
}
