import '#client/forms/filling/Filling.css'
import { Fragment, Suspense, useCallback, useEffect, useRef, useState } from 'react'
import { readDraft, removeDraft, writeDraft } from '#client/core/device/drafts.ts'
import { refusalCode, refusalStatus } from '#client/core/http/requestErrors.ts'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { tabStorage } from '#client/core/session/deviceStorage.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/forms/filling/copy.ts'
import type { FormControlProps } from '#client/forms/shared/formField.ts'
import { FormFields } from '#client/forms/shared/FormFields.tsx'
import { FormRuntimeField } from '#client/forms/shared/FormRuntimeField.tsx'
import { UnheardSending } from '#client/forms/shared/UnheardSending.tsx'
import { toast } from '#client/ui/feedback/toast.ts'
import { useLeaveQuestion } from '#client/ui/feedback/useLeaveQuestion.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { showWrongField } from '#client/ui/kit/showWrongField.ts'
import { type FormAnswers, isFormAnswerBlank } from '#common/forms/answers.ts'
import { checkFormAnswers } from '#common/forms/checkFormAnswers.ts'
import { localizedSchemaText, ownSubmitCaption } from '#common/forms/formElements.ts'
import { formDirection, type FormElement, type FormSchema, formSchemaElements } from '#common/forms/schema.ts'
import type { FormSubmissionRequest, PublicForm, SentResponse } from '#common/forms/submissions/functions.ts'
import { visibleFormFields } from '#common/forms/visibleFormFields.ts'

type Shared = Pick<FormControlProps, 'workspaceId' | 'isPublic' | 'files'>

interface FillInFormProps extends Shared, PublicForm {
  /** The address of whoever fills it in: what is asked of others is not shown to them. */
  email?: string
  /** Stands above it: why somebody was asked for it. */
  instruction?: string
  /** Under this name the tab keeps the answers until they are sent: phones drop pages that nobody looks at. */
  keptAs?: string
  /** Missing in a preview. */
  send?: (request: FormSubmissionRequest) => Promise<SentResponse>
  onSent?: (response: SentResponse) => void
  /** It costs something else by now: the answers stay, and the form is to be the newest. */
  onPriceChanged?: () => void
}

const PaymentNote = lazyPage(() => import('#client/forms/shared/PaymentNote.tsx'), 'PaymentNote')
const loadWaiting = () => import('#client/forms/filling/waitForFiles.ts')

/** These are given anew. */
const unkept = ['FILE', 'SIGNATURE']

/** The form may be published anew before they are read: what answers another kind of question by then is left out. */
type KeptAnswers = { [id: string]: { kind: string; answer: unknown } | undefined }
const kindOf = ({ type, rangeMode }: FormElement) => [type, rangeMode].join(' ')

function readKept(keptAs: string, schema: FormSchema): FormAnswers {
  const kept: KeptAnswers = JSON.parse(readDraft(keptAs, tabStorage) || '{}')
  const same = formSchemaElements(schema).filter(element => kept[element.id]?.kind === kindOf(element))
  const answers = same.map(({ id }) => [id, kept[id]!.answer] as const)
  // Nobody could take back what is not offered there any more.
  const { problems } = checkFormAnswers(schema, Object.fromEntries(answers))
  return Object.fromEntries(answers.filter(([id]) => problems[id] !== 'option'))
}

/** A whole form for one person. What they have typed stays until the server has it. */
export function FillInForm({
  form,
  version,
  email,
  instruction,
  keptAs,
  send,
  onSent,
  onPriceChanged,
  ...shared
}: FillInFormProps) {
  const t = useText()
  const { language } = useLanguage()
  const request = useRequest('FORM_RESPONSE', form.id)
  const schema = version.schema_json
  const [answers, setAnswers] = useState<FormAnswers>(() => (keptAs ? readKept(keptAs, schema) : {}))
  const [isChecked, setChecked] = useState(false)
  const [isWaiting, setWaiting] = useState(false)
  const [refusal, setRefusal] = useState<unknown>()
  const sheet = useRef<HTMLFormElement>(null)
  useLeaveQuestion(!!send && Object.values(answers).some(answer => !isFormAnswerBlank(answer)), { isByQuery: true })

  const latest = useRef(answers) // files arrive after somebody has pressed the button
  const change = useCallback(
    (id: string, answer: unknown) => setAnswers((latest.current = { ...latest.current, [id]: answer })),
    [],
  )
  useEffect(() => {
    if (!keptAs) return
    const given = formSchemaElements(schema).filter(
      ({ id, type }) => !unkept.includes(type) && !isFormAnswerBlank(answers[id]),
    )
    const kept: KeptAnswers = Object.fromEntries(
      given.map(element => [element.id, { kind: kindOf(element), answer: answers[element.id] }]),
    )
    writeDraft(keptAs, given.length ? JSON.stringify(kept) : '', tabStorage)
  }, [keptAs, answers, schema])
  function end(response: SentResponse) {
    setAnswers((latest.current = {}))
    if (keptAs) removeDraft(keptAs, tabStorage)
    onSent?.(response)
  }

  const shown = visibleFormFields(schema, answers).filter(
    ({ assigneeEmail, assigned_internally }) => !assigned_internally && (!assigneeEmail || assigneeEmail === email),
  )
  const hasFiles = shown.some(({ type }) => type === 'FILE')
  useEffect(() => {
    if (hasFiles) loadWaiting().catch(() => {}) // there may be no connection when somebody submits
  }, [hasFiles])
  const problems = isChecked ? checkFormAnswers(schema, answers).problems : {}
  // What is still on its way is not missing.
  const wrong = shown.filter(({ id, type }) => problems[id] && !(isWaiting && type === 'FILE'))
  const description = localizedSchemaText({ ...schema }, 'description', language)

  const goTo = (id: string) =>
    sheet.current
      ?.querySelector<HTMLElement>(`[data-field="${CSS.escape(id)}"] :is(input, textarea, button, [tabindex="0"])`)
      ?.focus()

  async function submit() {
    if (!send) {
      toast({ title: t('This is a preview'), description: t('Nothing is sent from here.'), variant: 'info' })
      return
    }
    if (isWaiting || showWrongField(sheet.current)) return
    setRefusal(undefined)
    setChecked(true)
    const files = shown.filter(({ type }) => type === 'FILE').map(({ id }) => id)
    const isRefused = (except: string[] = []) => {
      const found = checkFormAnswers(schema, latest.current).problems
      const first = formSchemaElements(schema).find(({ id }) => found[id] && !except.includes(id))
      if (first) goTo(first.id)
      return !!first
    }
    if (isRefused(files)) return
    try {
      if (files.length) {
        setWaiting(true)
        const { waitForFiles } = await loadWaiting()
        await waitForFiles(files.map(id => `${shared.files?.key}:${id}`))
        if (isRefused()) return
      }
      const sent = { formId: form.id, versionId: version.id, answers: latest.current }
      end(await request.send(send, sent, form.name))
    } catch (error) {
      const isGone = refusalStatus(error) === 404
      if (refusalCode(error) === 'PRICE_CHANGED') onPriceChanged?.()
      setRefusal(isGone ? new Error(t('This form was closed in the meantime, so nothing was sent.')) : error)
    } finally {
      setWaiting(false)
    }
  }

  return (
    <form
      ref={sheet}
      noValidate
      className="filling-sheet"
      onSubmit={event => {
        event.preventDefault()
        void submit()
      }}
    >
      {instruction && (
        <p dir="auto" className="filling-asked">
          {instruction}
        </p>
      )}
      <fieldset disabled={!!request.open || request.isSending} className="contents">
        <div dir={formDirection(schema)}>
          <FormFields>
            {shown.map(element => (
              <Fragment key={element.id}>
                <Field
                  element={element}
                  value={answers[element.id]}
                  change={change}
                  {...shared}
                  isPaid={schema.settings.payment?.field === element.id}
                  problem={wrong.includes(element) ? problems[element.id] : undefined}
                />
                {element.type === 'TITLE' && description && (
                  <p dir="auto" className="form-field filling-description">
                    {description}
                  </p>
                )}
              </Fragment>
            ))}
          </FormFields>
        </div>
      </fieldset>
      <ErrorNotice error={refusal} />
      {request.open ? (
        <UnheardSending
          open={request.open}
          sendAgain={request.sendAgain}
          onArrived={answer => answer && end(answer as SentResponse)}
        />
      ) : (
        <div className="filling-foot" dir={formDirection(schema)}>
          <Button busy={request.isSending || isWaiting}>
            {ownSubmitCaption(schema.settings, language) || t('Submit')}
          </Button>
          {schema.settings.payment && (
            <Suspense>
              <PaymentNote schema={schema} answers={answers} />
            </Suspense>
          )}
          {!!wrong.length && (
            <p role="alert" dir="auto" className="rd-hint rd-hint--error">
              <span>
                {t('Some answers are missing or need another look:')}{' '}
                {wrong.map(({ id, label }, index) => (
                  <Fragment key={id}>
                    {index > 0 && ' · '}
                    <button type="button" className="filling-missing" onClick={() => goTo(id)}>
                      <bdi>{label}</bdi>
                    </button>
                  </Fragment>
                ))}
              </span>
            </p>
          )}
        </div>
      )}
    </form>
  )
}

interface FieldProps extends Shared {
  element: FormElement
  value: unknown
  change: (id: string, answer: unknown) => void
  isPaid: boolean
  problem?: ReturnType<typeof checkFormAnswers>['problems'][string]
}

/** Keeps the others from being drawn again with each letter. */
function Field({ element, change, ...props }: FieldProps) {
  const onChange = useCallback((answer: unknown) => change(element.id, answer), [change, element.id])
  return <FormRuntimeField field={element} onChange={onChange} {...props} />
}
