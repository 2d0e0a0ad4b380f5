import './editors.css'
import { type KeyboardEvent, useId, useRef, useState } from 'react'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { readTypedTime } from '#client/ui/editors/readTypedTime.ts'
import { classNames } from '#client/ui/kit/classNames.ts'
import { FormField, useFormField } from '#client/ui/kit/FormField.tsx'
import { Popover, PopoverAnchor, PopoverContent } from '#client/ui/kit/Popover.tsx'

interface TimeInputProps {
  /** Such as "17:30". There is always some time. */
  value: string
  /** `isNextDay`: it was typed as "24:00", which is "00:00" of the next day. */
  onChange: (time: string, isNextDay?: boolean) => void
  /** Something ends then, and the end of a day is "24:00" to many. */
  isEnd?: boolean
  disabled?: boolean
  'aria-label'?: string
  className?: string
}

interface TimeFieldProps extends TimeInputProps {
  label: string
  hint?: string
  error?: string
}

/** A time in a form. */
export const TimeField = ({ label, hint, error, ...field }: TimeFieldProps) => (
  <FormField label={label} hint={hint} error={error}>
    <TimeInput {...field} />
  </FormField>
)

const STEP = 30
const DAY = 24 * 60
const minutesOf = (time: string) => Number(time.slice(0, 2)) * 60 + Number(time.slice(3))
const timeAt = (minutes: number) =>
  [Math.floor(minutes / 60), minutes % 60].map(part => String(part).padStart(2, '0')).join(':')
const proposals = Array.from({ length: DAY / STEP }, (_, at) => timeAt(at * STEP))

/** Typed as people write it, or one of the half hours. The browser's own field follows the browser's language. */
export function TimeInput({ value, onChange, isEnd, className, ...field }: TimeInputProps) {
  const { language } = useLanguage()
  const { formatDate } = useDates()
  const id = useId()
  const formField = useFormField()
  const input = useRef<HTMLInputElement>(null)
  const [isOpen, setIsOpen] = useState(false)
  /** What stands in the field while somebody types. */
  const [typed, setTyped] = useState<string>()
  const read = (text = '') => readTypedTime(text, isEnd)
  const show = (time: string) => time && formatDate(`2024-01-01T${time}Z`, { timeStyle: 'short', timeZone: 'UTC' })

  function choose(time?: string) {
    setTyped(undefined)
    const isNextDay = time === '24:00'
    // Whoever types "24:00" once more, since "00:00" stands there now, means the same day, unless that was no end.
    if (isNextDay && (value !== '00:00' || formField['aria-invalid'])) onChange('00:00', true)
    if (time && !isNextDay && time !== value) onChange(time)
  }
  function type(text: string) {
    setTyped(text)
    const time = read(text)
    // With fewer signs there may be more to come.
    if (time && time !== value && time !== '24:00' && text.length > 4) onChange(time)
  }
  function followKeys(event: KeyboardEvent) {
    const step = { ArrowDown: 1, ArrowUp: -1 }[event.key]
    if (step) {
      event.preventDefault()
      setIsOpen(true)
      const from = minutesOf(read(typed) || value || '09:00') / STEP
      const next = step > 0 ? Math.floor(from) + 1 : Math.ceil(from) - 1
      choose(timeAt((next * STEP + DAY) % DAY))
    } else if (event.key === 'Enter') {
      if (isOpen) event.preventDefault()
      choose(read(typed))
      setIsOpen(false)
    }
  }
  const nearest = value && timeAt(Math.floor(minutesOf(value) / STEP) * STEP)
  const scrollTo = (option: HTMLElement | null) => {
    if (option) option.parentElement!.scrollTop = option.offsetTop - 2 * option.offsetHeight
  }

  return (
    <Popover open={isOpen} onOpenChange={setIsOpen} historyBack={false} isOpenedByClick={false}>
      <PopoverAnchor asChild>
        <input
          ref={input}
          role="combobox"
          aria-expanded={isOpen}
          aria-controls={id}
          aria-activedescendant={isOpen && proposals.includes(value) ? id + value : undefined}
          autoComplete="off"
          inputMode={language === 'en' ? 'text' : 'numeric'}
          className={classNames('rd-field', className)}
          value={typed ?? show(value)}
          onClick={() => setIsOpen(true)}
          onFocus={({ target }) => target.select()}
          onChange={({ target }) => type(target.value)}
          onKeyDown={followKeys}
          onBlur={() => {
            choose(read(typed))
            setIsOpen(false)
          }}
          {...formField}
          {...field}
          {...(typed && !read(typed) && { 'aria-invalid': true })}
        />
      </PopoverAnchor>
      <PopoverContent
        id={id}
        // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role -- a select takes nothing that is typed
        role="listbox"
        aria-label={field['aria-label']}
        className="time-list"
        onMouseDown={event => event.preventDefault()} // the field keeps the focus
        onOpenAutoFocus={event => event.preventDefault()}
        onCloseAutoFocus={event => event.preventDefault()}
        onInteractOutside={event => input.current!.contains(event.target as Node) && event.preventDefault()}
      >
        {proposals.map(time => (
          <button
            key={time}
            ref={time === nearest ? scrollTo : undefined}
            type="button"
            id={id + time}
            // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role -- as above
            role="option"
            tabIndex={-1}
            aria-selected={time === value}
            data-highlighted={time === value || undefined}
            className="rd-menu-item"
            onClick={() => {
              choose(time)
              setIsOpen(false)
            }}
          >
            {show(time)}
          </button>
        ))}
      </PopoverContent>
    </Popover>
  )
}
