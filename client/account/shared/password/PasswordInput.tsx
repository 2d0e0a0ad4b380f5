import { type ComponentProps, useState } from 'react'
import { InputFrame, type InputFrameProps } from '#client/account/password/InputFrame.tsx'
import { PasswordVisibilityToggle } from '#client/account/password/PasswordVisibilityToggle.tsx'
import { classNames } from '#client/ui/kit/classNames.ts'
import { Input } from '#client/ui/kit/Input.tsx'

interface PasswordInputProps extends Omit<ComponentProps<'input'>, 'type'>, Pick<InputFrameProps, 'icon'> {
  inputClassName?: string
  /** It opens no account: password managers neither keep it nor offer others. */
  isForFile?: boolean
}

const nobodysBusiness = { autoComplete: 'off', 'data-1p-ignore': true, 'data-lpignore': 'true', 'data-bwignore': true }
/** Browsers keep what is typed into a field of their own for passwords. */
const hidesText = globalThis.CSS?.supports?.('-webkit-text-security', 'disc') ?? false

/** A password, hidden until the person wants to read it. */
export function PasswordInput({ icon, className, inputClassName, isForFile, ...props }: PasswordInputProps) {
  const [isShown, setIsShown] = useState(false)
  const isText = isShown || (isForFile && hidesText)
  return (
    <InputFrame icon={icon} className={className}>
      <Input
        dir="ltr"
        spellCheck={false}
        {...props}
        {...(isForFile && nobodysBusiness)}
        type={isText ? 'text' : 'password'}
        className={classNames(inputClassName, isText && !isShown && '[-webkit-text-security:disc]')}
      />
      <PasswordVisibilityToggle isShown={isShown} onToggle={() => setIsShown(!isShown)} disabled={props.disabled} />
    </InputFrame>
  )
}
