import { type ComponentProps, type KeyboardEvent, type ReactNode, useState } from 'react'
import { PasswordInput } from '#client/account/shared/password/PasswordInput.tsx'
import { useText } from '#client/account/sign-in/copy.ts'
import { RiridaKeyboard } from '#client/ui/icons/RiridaKeyboard.ts'
import { RiridaRoles } from '#client/ui/icons/RiridaRoles.ts'
import { FormField } from '#client/ui/kit/FormField.tsx'

interface AuthPasswordFieldProps extends Omit<ComponentProps<'input'>, 'type' | 'children'> {
  error?: string
  /** It was just refused: the field says so by a shake before it empties. */
  isRejected?: boolean
}

const turn = [{ rotate: '0deg' }, { rotate: '-14deg' }, { rotate: '0deg' }]

/** The password on the sign-in page. It tells when Caps Lock is on, and its key turns while somebody types. */
export function AuthPasswordField({ error, isRejected, ...props }: AuthPasswordFieldProps) {
  const t = useText()
  const [isLocked, setIsLocked] = useState(false)
  const look = (event: KeyboardEvent) => setIsLocked(event.getModifierState('CapsLock'))
  const hint: ReactNode = isLocked && (
    <output className="inline-flex items-center gap-xs">
      <RiridaKeyboard size={14} />
      {t('Caps Lock is on')}
    </output>
  )
  return (
    <FormField label={t('Password')} error={error} hint={hint || undefined}>
      <PasswordInput
        {...props}
        icon={RiridaRoles}
        className="auth-password"
        data-rejected={isRejected || undefined}
        onKeyDown={look}
        onKeyUp={look}
        onBlur={() => setIsLocked(false)}
        onInput={({ currentTarget }) => {
          const isStill = matchMedia('(prefers-reduced-motion: reduce)').matches
          if (!isStill) currentTarget.previousElementSibling?.animate(turn, 140)
        }}
      />
    </FormField>
  )
}
