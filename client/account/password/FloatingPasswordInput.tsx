import { useState } from 'react'
import { PasswordVisibilityToggle } from '#client/account/password/PasswordVisibilityToggle.tsx'
import { RiridaFloatingInput, type RiridaFloatingInputProps } from '#client/account/password/RiridaFloatingInput.tsx'

export function FloatingPasswordInput(props: Omit<RiridaFloatingInputProps, 'type' | 'button'>) {
  const [isShown, setIsShown] = useState(false)
  const toggle = () => setIsShown(!isShown)
  return (
    <RiridaFloatingInput
      dir="ltr"
      {...props}
      type={isShown ? 'text' : 'password'}
      button={<PasswordVisibilityToggle isShown={isShown} onToggle={toggle} disabled={props.disabled} />}
    />
  )
}
