import { useState } from 'react'
import { useText } from '#client/automations/process/copy.ts'
import { type ProcessWalk, walkProcess } from '#client/automations/process/walkProcess.ts'
import { entities } from '#client/core/data/entities.ts'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { FormFields } from '#client/forms/shared/FormFields.tsx'
import { FormRuntimeField } from '#client/forms/shared/FormRuntimeField.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import type { AutomationAction } from '#common/automations/model/rule.ts'
import type { PublishedProcess } from '#common/automations/process/functions.ts'
import { parseProcessAmount } from '#common/automations/process/parseProcessAmount.ts'
import { amountOfAnswer, type FormAnswers } from '#common/forms/answers.ts'
import { type FormSchema, isLayoutField } from '#common/forms/schema.ts'
import { missingRequiredFormFields, visibleFormFields } from '#common/forms/visibleFormFields.ts'

interface ProcessTestProps {
  process: PublishedProcess
  lists: readonly { id: string; name?: string | null }[]
  /** The amount by which it goes on, or null as long as nobody has said one. */
  onAmount: (amount: number | null) => void
}

/** The forms as people fill them in now. */
async function readSchemas({ forms }: PublishedProcess) {
  const schemas = await Promise.all(
    forms.map(async ({ id, current_version_id }) => {
      if (!current_version_id) throw new Error('Missing version')
      const { form_id, schema_json } = await entities.FormVersion.get(current_version_id)
      if (form_id !== id || !schema_json) throw new Error('Missing schema')
      return [id, schema_json] as const
    }),
  )
  return new Map<unknown, FormSchema>(schemas)
}

/** Goes through a process without doing anything: no task, request or notification comes of it. */
export function ProcessTest({ process, lists, onAmount }: ProcessTestProps) {
  const t = useText()
  const { answer: schemas, error, isLoading, reload } = useAnswer(() => readSchemas(process))
  const [round, setRound] = useState(0)
  return (
    <section className="process-test">
      <h3>{t('Test process')}</h3>
      <p className="process-hint">
        {t('These answers stay in this test. No tasks, assignments or notifications are created.')}
      </p>
      {isLoading && <output>{t('Loading forms…')}</output>}
      {!schemas && !!error && !isLoading && (
        <Notice tone="danger" onRetry={reload}>
          {t('Could not read the published forms.')}
        </Notice>
      )}
      {schemas && <TestRun key={round} process={process} lists={lists} onAmount={onAmount} schemas={schemas} />}
      {schemas && (
        <Button
          variant="ghost"
          onClick={() => {
            onAmount(null)
            reload()
            setRound(round + 1)
          }}
        >
          {t('Restart test')}
        </Button>
      )}
    </section>
  )
}

function TestRun({
  process,
  lists,
  onAmount,
  schemas,
}: ProcessTestProps & { schemas: ReadonlyMap<unknown, FormSchema> }) {
  const t = useText()
  const entry = process.rule.process_form_id
  const [walk, setWalk] = useState<ProcessWalk>({ rest: process.rule.actions_json, tasks: [] })
  const [isBegun, setIsBegun] = useState(false)
  const [answers, setAnswers] = useState<FormAnswers>({})
  const [amount, setAmount] = useState<number | null>(null)
  const [log, setLog] = useState<string[]>([])
  const [problem, setProblem] = useState('')
  const [isRejected, setIsRejected] = useState(false)

  const { waiting, rest, end } = walk
  const titleOf = ({ params }: AutomationAction) => (typeof params.title === 'string' ? params.title : '')
  const formId = isBegun ? waiting?.type === 'request_form_response' && waiting.params.formId : entry
  const schema = schemas.get(formId)

  function goOn(line: string, known = amount) {
    const next = walkProcess(rest, known, id => schemas.has(id))
    const made = next.tasks.map(task => {
      const list = lists.find(({ id }) => id === task.params.listId)?.name ?? '…'
      return `${t('Task')}: ${titleOf(task)} · ${list}`
    })
    setLog([...log, line, ...made])
    setWalk(next)
    setAnswers({})
    setIsBegun(true)
  }
  function submit(schema: FormSchema) {
    if (missingRequiredFormFields(schema, answers).length) return setProblem(t('Complete the required fields.'))
    const field = isBegun ? undefined : schema.settings.automationAmountField
    const typed = field ? parseProcessAmount(amountOfAnswer(answers[field]).amount) : amount
    if (field && typed === null) return setProblem(t('Enter a valid amount.'))
    setProblem('')
    setAmount(typed)
    onAmount(typed)
    goOn(`${t('Submitted')}: ${schema.title}`, typed)
  }
  const ends = {
    completed: t('Test completed'),
    undecided: t('Cannot simulate this decision'),
    unknown: t('This action needs the rule tester.'),
  }
  return (
    <>
      {log.length > 0 && (
        <ol className="process-log">
          {log.map((line, at) => (
            // oxlint-disable-next-line react/no-array-index-key -- lines only follow one another
            <li key={at} dir="auto">
              {line}
            </li>
          ))}
        </ol>
      )}
      {schema && !isRejected && (
        <form
          onSubmit={event => {
            event.preventDefault()
            submit(schema)
          }}
        >
          <h4 dir="auto">{schema.title}</h4>
          <FormFields>
            {visibleFormFields(schema, answers)
              .filter(({ type }) => !isLayoutField(type))
              .map(field =>
                field.type === 'FILE' ? (
                  <div key={field.id} className="form-field" data-width={4}>
                    <FormField label={field.label}>
                      <Input
                        type="file"
                        onChange={({ target }) => setAnswers({ ...answers, [field.id]: target.files?.[0]?.name ?? '' })}
                      />
                    </FormField>
                  </div>
                ) : (
                  <FormRuntimeField
                    key={field.id}
                    field={field}
                    value={answers[field.id]}
                    onChange={answer => setAnswers(known => ({ ...known, [field.id]: answer }))}
                  />
                ),
              )}
          </FormFields>
          {problem && <Notice tone="danger">{problem}</Notice>}
          <Button variant="secondary">{t('Submit test form')}</Button>
        </form>
      )}
      {waiting?.type === 'request_approval' && !isRejected && (
        <div className="process-ask">
          <p>
            <bdi>{titleOf(waiting)}</bdi> <small>{waiting.params.email as string}</small>
          </p>
          <Button variant="secondary" onClick={() => goOn(`${titleOf(waiting)} · ${t('Approved')}`)}>
            {t('Approve test')}
          </Button>
          <Button
            variant="ghost"
            onClick={() => {
              setLog([...log, titleOf(waiting)])
              setIsRejected(true)
            }}
          >
            {t('Reject test')}
          </Button>
        </div>
      )}
      {(end || isRejected) && <output>{isRejected ? t('Test stopped: rejected') : ends[end!]}</output>}
    </>
  )
}
