import { useText } from '#client/account/shared/password/copy.ts'
import { RiridaEye } from '#client/ui/icons/RiridaEye.ts'
import { RiridaEyeOff } from '#client/ui/icons/RiridaEyeOff.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'

interface PasswordVisibilityToggleProps {
  isShown: boolean
  onToggle: () => void
  disabled?: boolean
}

export function PasswordVisibilityToggle({ isShown, onToggle, disabled }: PasswordVisibilityToggleProps) {
  const t = useText()
  return (
    <RiridaIconButton
      label={isShown ? t('Hide password') : t('Show password')}
      aria-pressed={isShown}
      disabled={disabled}
      onClick={onToggle}
    >
      {isShown ? <RiridaEyeOff size={16} /> : <RiridaEye size={16} />}
    </RiridaIconButton>
  )
}
