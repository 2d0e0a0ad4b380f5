import '#client/account/shared/password/password.css'
import { useState } from 'react'
import { RiridaEye } from '#client/ui/icons/RiridaEye.ts'
import { RiridaEyeOff } from '#client/ui/icons/RiridaEyeOff.ts'
import { Input } from '#client/ui/kit/Input.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { useText } from '#client/vault/items/fields/copy.ts'

interface SecretInputProps {
  label: string
  value: string
  onChange: (value: string) => void
  /** It shows what it holds from the beginning, such as a password that was just made. */
  isShown?: boolean
  inputMode?: 'numeric'
}

/** Something that nobody is to read over one's shoulder. */
export function SecretInput({ label, value, onChange, isShown: isShownFirst = false, inputMode }: SecretInputProps) {
  const t = useText()
  const [isShown, setIsShown] = useState(isShownFirst)
  return (
    <span className="rd-input-frame vault-secret">
      <Input
        aria-label={label}
        type={isShown ? 'text' : 'password'}
        dir="ltr"
        inputMode={inputMode}
        autoComplete="new-password"
        autoCapitalize="none"
        autoCorrect="off"
        spellCheck={false}
        value={value}
        onChange={event => onChange(event.target.value)}
      />
      <RiridaIconButton
        label={isShown ? t('Hide: {0}', label) : t('Show: {0}', label)}
        aria-pressed={isShown}
        onClick={() => setIsShown(!isShown)}
      >
        {isShown ? <RiridaEyeOff size={16} /> : <RiridaEye size={16} />}
      </RiridaIconButton>
    </span>
  )
}
