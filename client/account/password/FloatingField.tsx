import '#client/ui/kit/Field.css'
import { type ComponentProps, type ComponentType, type ReactNode, useId } from 'react'
import { InputFrame, type InputFrameProps } from '#client/account/password/InputFrame.tsx'
import { classNames } from '#client/ui/kit/classNames.ts'

export interface FloatingFieldLook extends Pick<InputFrameProps, 'icon'> {
  label: ReactNode
  helperText?: ReactNode
  /** What is wrong, or only that something is. */
  error?: string | boolean
  successText?: ReactNode
  tone?: 'default' | 'success' | 'error'
  inputClassName?: string
  labelClassName?: string
  helperClassName?: string
  /** A button at the end. */
  button?: ReactNode
}

type ControlProps = Pick<ComponentProps<'input'>, 'id' | 'className' | 'required' | 'aria-describedby'>

interface FloatingFieldProps<Props> extends FloatingFieldLook {
  control: ComponentType<Props>
  /** How the ids of such fields begin. */
  kind: string
}

/** A label that lies in the empty field, and makes room when somebody writes there. */
export function FloatingField<Props extends ControlProps>({
  control: Control,
  kind,
  label,
  helperText,
  error,
  successText,
  tone = 'default',
  icon,
  button,
  className,
  inputClassName,
  labelClassName,
  helperClassName,
  ...props
}: FloatingFieldProps<Props> & ControlProps) {
  const ownId = `${kind}-${useId()}`
  const { id = ownId, required } = props
  const shownTone = error ? 'error' : successText ? 'success' : tone
  const help = (error !== true && error) || successText || helperText
  const helpId = help ? `${id}-help` : undefined
  const attributes = {
    ...props,
    id,
    placeholder: ' ', // tells the styles whether the field is empty
    className: inputClassName,
    'aria-invalid': shownTone === 'error' || undefined,
    'aria-describedby': classNames(props['aria-describedby'], helpId) || undefined,
  }
  return (
    <div className={classNames('rd-floating', className)} data-tone={shownTone}>
      <InputFrame icon={icon}>
        <Control {...(attributes as unknown as Props)} />
        <label htmlFor={id} className={classNames('rd-floating__label', labelClassName)}>
          {label}
          {required && <span aria-hidden> *</span>}
        </label>
        {button}
      </InputFrame>
      {help && (
        <div id={helpId} role={error ? 'alert' : undefined} className={classNames('rd-hint', helperClassName)}>
          {help}
        </div>
      )}
    </div>
  )
}
