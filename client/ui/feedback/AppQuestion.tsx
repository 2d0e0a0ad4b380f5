import './AppQuestion.css'
import { type RefObject, useId, useRef, useState } from 'react'
import { useText } from '#client/ui/feedback/copy.ts'
import { RiridaPencil } from '#client/ui/icons/RiridaPencil.ts'
import { RiridaWarning } from '#client/ui/icons/RiridaWarning.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { classNames } from '#client/ui/kit/classNames.ts'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '#client/ui/kit/Dialog.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import type { ConfirmDialogOptions, PromptDialogOptions } from '#client/ui/kit/useAppDialogs.ts'

type PromptAnswer = string | { value: string; checked: boolean }

export type Question = { id: number; cancel: () => void } & (
  | { kind: 'confirm' | 'leave'; options: ConfirmDialogOptions; answer: (isConfirmed: boolean) => void }
  | { kind: 'prompt'; options: PromptDialogOptions; answer: (answer: PromptAnswer | null) => void }
)

interface AppQuestionProps {
  question: Question | null
}

/** The press of a key that has led to a question does not answer it as well: the focus is there before the press has ended. */
function awaitOwnKey(content: HTMLElement | null) {
  let isOwn = false
  content?.addEventListener('keydown', event => void (isOwn ||= !event.repeat), true)
  content?.addEventListener('keypress', event => isOwn || event.preventDefault(), true)
}

/** The question that is open, above everything else. */
export function AppQuestion({ question }: AppQuestionProps) {
  const preferred = useRef<HTMLButtonElement>(null)
  return (
    <Dialog open={!!question} onOpenChange={() => question?.cancel()}>
      {question && (
        <DialogContent
          key={question.id}
          ref={awaitOwnKey}
          onOpenAutoFocus={event => {
            if (!preferred.current) return
            event.preventDefault()
            preferred.current.focus()
          }}
          data-app-confirmation={question.kind !== 'prompt' || undefined}
          data-app-prompt={question.kind === 'prompt' || undefined}
          closeLabel={question.options.closeLabel}
          overlayClassName={classNames('rd-app-dialog-scrim', question.options.overlayClassName)}
          className={classNames('rd-app-dialog', question.options.contentClassName)}
        >
          {question.kind === 'prompt' ? (
            <Prompt {...question} />
          ) : question.kind === 'leave' ? (
            <LeaveQuestion {...question} preferred={preferred} />
          ) : (
            <Confirmation {...question} preferred={preferred} />
          )}
        </DialogContent>
      )}
    </Dialog>
  )
}

interface ConfirmationProps {
  options: ConfirmDialogOptions
  answer: (isConfirmed: boolean) => void
  /** The answer that Enter gives. */
  preferred: RefObject<HTMLButtonElement | null>
}

function Confirmation({ options, answer, preferred }: ConfirmationProps) {
  const t = useText()
  const isDanger = options.destructive || options.tone === 'danger'
  return (
    <>
      <DialogHeader icon={<RiridaWarning size={16} />} tone="danger">
        <DialogTitle>{options.title ?? t('Are you sure?')}</DialogTitle>
        {(options.emphasis || options.description) && (
          <DialogDescription asChild>
            <div>
              {options.emphasis && <strong className="block text-text">{options.emphasis}</strong>}
              {options.description}
            </div>
          </DialogDescription>
        )}
      </DialogHeader>
      <DialogFooter>
        <Button variant="outline" onClick={() => answer(false)}>
          {options.cancelLabel ?? t('Cancel')}
        </Button>
        {/* Else it is "Cancel": whoever presses Enter once too often must not have deleted something. */}
        <Button
          ref={isDanger ? undefined : preferred}
          variant={isDanger ? 'destructive' : 'default'}
          onClick={() => answer(true)}
        >
          {options.confirmLabel ?? t('Confirm')}
        </Button>
      </DialogFooter>
    </>
  )
}

function LeaveQuestion(props: ConfirmationProps) {
  const t = useText()
  const options: ConfirmDialogOptions = {
    title: t('Leave without saving?'),
    description: t('What you have changed here is not saved yet.'),
    confirmLabel: t('Leave'),
    cancelLabel: t('Stay here'),
    tone: 'danger',
  }
  return <Confirmation {...props} options={options} />
}

interface PromptProps {
  options: PromptDialogOptions
  answer: (answer: PromptAnswer | null) => void
}

function Prompt({ options, answer }: PromptProps) {
  const t = useText()
  const titleId = useId()
  const { inputLabel, checkbox, destructive } = options
  const [value, setValue] = useState(String(options.defaultValue ?? ''))
  const [checked, setChecked] = useState(!!checkbox?.checked)
  const attributes = { id: 'app-dialog-prompt-field', 'aria-labelledby': inputLabel ? undefined : titleId }

  const field =
    options.inputType === 'select' ? (
      <Select value={value} onValueChange={setValue}>
        <SelectTrigger {...attributes}>
          <SelectValue placeholder={options.placeholder || t('Select an option')} />
        </SelectTrigger>
        <SelectContent>
          {choicesOf(options).map(choice => (
            <SelectItem key={choice.value} value={choice.value}>
              {choice.label}
            </SelectItem>
          ))}
        </SelectContent>
      </Select>
    ) : (
      <Input
        type={options.inputType}
        {...(options.inputDir && { dir: options.inputDir })}
        placeholder={options.placeholder}
        value={value}
        onChange={event => setValue(event.target.value)}
        {...attributes}
      />
    )
  return (
    <form
      noValidate
      onSubmit={event => {
        event.preventDefault()
        answer(checkbox ? { value, checked } : value)
      }}
    >
      <DialogHeader
        icon={destructive ? <RiridaWarning size={16} /> : <RiridaPencil size={16} />}
        tone={destructive ? 'danger' : undefined}
      >
        <DialogTitle id={titleId}>{options.title ?? t('Enter a value')}</DialogTitle>
        {options.description && (
          <DialogDescription asChild>
            <div>{options.description}</div>
          </DialogDescription>
        )}
      </DialogHeader>
      <div className="mt-md grid gap-md">
        <div>
          {inputLabel && (
            <label htmlFor={attributes.id} className="rd-label">
              {inputLabel}
            </label>
          )}
          {field}
        </div>
        {checkbox && (
          <Checkbox checked={checked} disabled={checkbox.disabled} onCheckedChange={setChecked}>
            {checkbox.label}
            {checkbox.description && <span className="block text-muted">{checkbox.description}</span>}
          </Checkbox>
        )}
      </div>
      <DialogFooter>
        <Button type="button" variant="outline" onClick={() => answer(null)}>
          {options.cancelLabel ?? t('Cancel')}
        </Button>
        <Button variant={destructive ? 'destructive' : 'default'}>{options.confirmLabel ?? t('Save')}</Button>
      </DialogFooter>
    </form>
  )
}

const choicesOf = ({ options = [] }: PromptDialogOptions) =>
  options
    .map(({ value, id, label, name }) => {
      const key = String(value ?? id ?? '')
      return { value: key, label: label ?? name ?? key }
    })
    .filter(({ value }) => value)
