import { type ComponentProps, useState } from 'react'
import { InputFrame, type InputFrameProps } from '#client/account/password/InputFrame.tsx'
import { PasswordVisibilityToggle } from '#client/account/password/PasswordVisibilityToggle.tsx'
import { Input } from '#client/ui/kit/Input.tsx'

interface PasswordInputProps extends Omit<ComponentProps<'input'>, 'type'>, Pick<InputFrameProps, 'icon'> {
  inputClassName?: string
}

/** A password, hidden until the person wants to read it. */
export function PasswordInput({ icon, className, inputClassName, ...props }: PasswordInputProps) {
  const [isShown, setIsShown] = useState(false)
  return (
    <InputFrame icon={icon} className={className}>
      <Input dir="ltr" {...props} type={isShown ? 'text' : 'password'} className={inputClassName} />
      <PasswordVisibilityToggle isShown={isShown} onToggle={() => setIsShown(!isShown)} disabled={props.disabled} />
    </InputFrame>
  )
}
