import './OtpCodeInput.css'
import {
  type ClipboardEvent,
  type ComponentProps,
  type CSSProperties,
  type PointerEvent,
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useRef,
  useState,
} from 'react'
import { normalizeOtpDigits, otpFromPastedText } from '#client/account/step-up/otpDigits.ts'
import { classNames } from '#client/ui/kit/classNames.ts'
import { useFormField } from '#client/ui/kit/FormField.tsx'
import { CheckGlyph } from '#client/ui/kit/glyphs.tsx'
import { Input } from '#client/ui/kit/Input.tsx'

interface OtpCodeInputProps extends Omit<ComponentProps<'input'>, 'value'> {
  value?: string
  onValueChange: (code: string) => void
  /** Gets the empty value when a refused code goes by itself. */
  onRejectedClear?: (code: string) => void
  status?: 'verifying' | 'success'
}

const slots = [0, 1, 2, 3, 4, 5]

/** Six places for a code of six digits. Below them lies one text field, so that phones can fill it in. */
export function OtpCodeInput({
  value = '',
  onValueChange,
  onRejectedClear = onValueChange,
  className,
  disabled,
  status,
  ref,
  ...props
}: OtpCodeInputProps) {
  const field = useRef<HTMLInputElement>(null)
  useImperativeHandle(ref, () => field.current!)
  const [selection, setSelection] = useState({ start: 0, end: 0 })
  const digits = normalizeOtpDigits(value)
  const isWrong = { ...useFormField(), ...props }['aria-invalid']
  const isRejected = digits.length === 6 && !!isWrong && isWrong !== 'false'
  const shown = status ?? (isRejected ? 'error' : digits.length === 6 ? 'complete' : 'idle')

  const followSelection = () => {
    const { selectionStart, selectionEnd } = field.current!
    setSelection({ start: selectionStart ?? 0, end: selectionEnd ?? 0 })
  }
  const clear = useEffectEvent(() => {
    onRejectedClear('')
    setSelection({ start: 0, end: 0 })
  })
  useEffect(() => {
    if (shown !== 'error' || disabled) return
    const { current } = field
    current!.focus({ preventScroll: true })
    current!.select()
    const isStill = matchMedia('(prefers-reduced-motion: reduce)').matches
    const timer = setTimeout(clear, isStill ? 180 : 540)
    return () => clearTimeout(timer)
  }, [digits, disabled, shown])

  /** A mouse puts the caret on the nearest digit. */
  function point(event: PointerEvent<HTMLDivElement>) {
    if (disabled || event.pointerType !== 'mouse' || event.button) return
    event.preventDefault()
    const { current } = field
    current!.focus()
    if (shown === 'error') return current!.select()
    const distances = [...event.currentTarget.querySelectorAll('[data-otp-slot]')].map(slot => {
      const { left, width } = slot.getBoundingClientRect()
      return Math.abs(left + width / 2 - event.clientX)
    })
    const start = Math.min(distances.indexOf(Math.min(...distances)), digits.length)
    current!.setSelectionRange(start, Math.min(start + 1, digits.length))
    followSelection()
  }

  function paste(event: ClipboardEvent) {
    const code = otpFromPastedText(event.clipboardData.getData('text'))
    if (!code) return
    event.preventDefault()
    onValueChange(code)
    requestAnimationFrame(() => field.current?.setSelectionRange(6, 6))
  }

  const { start, end } = selection
  const active = Math.min(start, digits.length, 5)
  return (
    <div
      dir="ltr"
      className={classNames('rd-otp', className)}
      data-disabled={disabled || undefined}
      data-invalid={isRejected || undefined}
      data-status={shown}
      onPointerDown={point}
    >
      <Input
        {...props}
        ref={field}
        dir="ltr"
        className="rd-otp__input"
        inputMode="numeric"
        autoComplete="one-time-code"
        autoCapitalize="none"
        spellCheck={false}
        pattern="[0-9]{6}"
        disabled={disabled}
        value={digits}
        onChange={event => {
          onValueChange(normalizeOtpDigits(event.target.value))
          followSelection()
        }}
        onSelect={followSelection}
        onFocus={followSelection}
        onPaste={paste}
      />
      {slots.map(index => (
        <span
          key={index}
          aria-hidden
          className="rd-otp__slot"
          data-otp-slot
          data-filled={index < digits.length || undefined}
          data-active={index === active || undefined}
          data-selected={(index >= start && index < Math.min(end, digits.length)) || undefined}
          style={{ '--rd-otp-index': index } as CSSProperties}
        >
          {digits[index] && (
            <span key={digits[index]} className="rd-otp__digit">
              {digits[index]}
            </span>
          )}
        </span>
      ))}
      {shown === 'success' && (
        <span className="rd-otp__seal">
          <CheckGlyph />
        </span>
      )}
      {shown === 'error' && <span className="rd-otp__strike" />}
    </div>
  )
}
