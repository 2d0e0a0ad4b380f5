import { useText } from '#client/automations/process/copy.ts'
import { FIRST_FORM } from '#client/automations/process/planRules.ts'
import { StepDetails } from '#client/automations/process/StepDetails.tsx'
import type { PlaceOption } from '#client/automations/shared/AutomationLocationPicker.tsx'
import { RiridaArrowDown } from '#client/ui/icons/RiridaArrowDown.ts'
import { RiridaArrowUp } from '#client/ui/icons/RiridaArrowUp.ts'
import { RiridaForms } from '#client/ui/icons/RiridaForms.ts'
import { RiridaPlainTasks } from '#client/ui/icons/RiridaPlainTasks.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { RiridaTrash } from '#client/ui/icons/RiridaTrash.ts'
import { RiridaUserCheck } from '#client/ui/icons/RiridaUserCheck.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { personName } from '#client/ui/people/personProfile.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { NEW_LIST, type ProcessPlan, type ProcessStep, STEP_KINDS } from '#common/automations/process/processPlan.ts'
import { newProcessStep } from '#common/automations/process/startProcess.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import { directionOf, type Language } from '#common/core/text/language.ts'
import { formatNumber } from '#common/core/text/numbers.ts'
import { isLayoutField } from '#common/forms/schema.ts'

const MOST_STEPS = 12
const icons = { approval: RiridaUserCheck, task: RiridaPlainTasks, form: RiridaForms }

interface ProcessStepsProps {
  workspaceId: string
  plan: ProcessPlan
  lists: readonly PlaceOption[]
  /** That of the process. */
  language: Language
  chosen?: number
  onChoose: (index: number | undefined) => void
  onChange: (plan: ProcessPlan) => void
  /** Opens the form of a step, or with `FIRST_FORM` the first one. */
  onEditForm: (index: number) => void
  canMakeLists: boolean
}

/** The steps of a plan in words, one below the other. The chosen one is open to be changed. */
export function ProcessSteps(props: ProcessStepsProps) {
  const { workspaceId, plan, lists, language, chosen, onChoose, onChange, onEditForm, canMakeLists } = props
  const t = useText()
  const { members } = useMemberDirectory(workspaceId)
  const { steps } = plan
  const count = plan.fields.filter(({ type }) => !isLayoutField(type)).length
  const words = { above: t('Above'), at_least: t('At least'), below: t('Below'), at_most: t('At most') }

  function whereTaskLies(listId?: string) {
    if (listId === NEW_LIST) return t('Task in a new list')
    const list = lists.find(({ id }) => id === listId)?.name
    return list ? t('Task in {0}', list) : t('No list is chosen yet')
  }
  function whoAndWhere({ kind, email, listId }: ProcessStep) {
    const member = members.find(member => member.email === email)
    const who = member ? personName(member) : email
    return kind === 'task' ? joinFacts([who, whereTaskLies(listId)]) : who || t('Nobody is chosen yet')
  }
  function move(at: number, by: number) {
    const next = [...steps]
    next.splice(at + by, 0, ...next.splice(at, 1))
    onChange({ ...plan, steps: next })
    onChoose(at + by)
  }
  return (
    <>
      <ol className="process-steps">
        <li className="process-step">
          <RiridaForms size={16} />
          <div className="process-step-words">
            <b dir="auto">{plan.formTitle ?? plan.title}</b>
            <small>{count === 1 ? t('Form, 1 field') : t('Form, {0} fields', count)}</small>
          </div>
          <Button variant="ghost" size="sm" onClick={() => onEditForm(FIRST_FORM)}>
            {t('Edit form')}
          </Button>
        </li>
        {steps.map((step, at) => {
          const Icon = icons[step.kind]
          const isOpen = at === chosen
          return (
            // oxlint-disable-next-line react/no-array-index-key -- steps have nothing else
            <li key={at} className="process-step" data-open={isOpen}>
              <Icon size={16} />
              <button
                type="button"
                className="process-step-words"
                aria-expanded={isOpen}
                onClick={() => onChoose(isOpen ? undefined : at)}
              >
                <span>
                  {step.condition !== 'always' && (
                    <span className="process-when">
                      {words[step.condition]}{' '}
                      {step.threshold == null ? '…' : formatNumber(step.threshold, language)}{' '}
                    </span>
                  )}
                  <b dir={directionOf(language)}>{step.label}</b>
                </span>
                <small>{whoAndWhere(step)}</small>
              </button>
              {step.kind === 'form' && (
                <Button variant="ghost" size="sm" onClick={() => onEditForm(at)}>
                  {t('Edit form')}
                </Button>
              )}
              {isOpen && (
                <>
                  <RiridaIconButton label={t('Move earlier')} disabled={!at} onClick={() => move(at, -1)}>
                    <RiridaArrowUp size={16} />
                  </RiridaIconButton>
                  <RiridaIconButton
                    label={t('Move later')}
                    disabled={at === steps.length - 1}
                    onClick={() => move(at, 1)}
                  >
                    <RiridaArrowDown size={16} />
                  </RiridaIconButton>
                  <RiridaIconButton
                    label={t('Remove step')}
                    onClick={() => {
                      onChange({ ...plan, steps: steps.toSpliced(at, 1) })
                      onChoose(undefined)
                    }}
                  >
                    <RiridaTrash size={16} />
                  </RiridaIconButton>
                  <StepDetails
                    workspaceId={workspaceId}
                    step={step}
                    members={members}
                    lists={lists}
                    language={language}
                    canMakeLists={canMakeLists}
                    onChange={patch => onChange({ ...plan, steps: steps.with(at, { ...step, ...patch }) })}
                  />
                </>
              )}
            </li>
          )
        })}
      </ol>
      {steps.length < MOST_STEPS && (
        <div className="process-add">
          {STEP_KINDS.map(kind => (
            <Button
              key={kind}
              variant="ghost"
              size="sm"
              onClick={() => {
                const at = chosen === undefined ? steps.length : chosen + 1
                onChange({ ...plan, steps: steps.toSpliced(at, 0, newProcessStep(kind, language)) })
                onChoose(at)
              }}
            >
              <RiridaPlus size={14} />
              {{ approval: t('Approval'), task: t('Task'), form: t('Follow-up form') }[kind]}
            </Button>
          ))}
        </div>
      )}
    </>
  )
}
