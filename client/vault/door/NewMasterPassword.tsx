/*
 * Draws the two password fields that both setting up and recovering a vault use. It keeps no
 * state: the parent owns the pair, gets a whole new pair at each keystroke, and hands back what is
 * wrong with it.
 */
import { PasswordInput } from '#client/account/shared/password/PasswordInput.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { useText } from '#client/vault/door/copy.ts'
import type { TypedTwice } from '#client/vault/door/masterPassword.ts'

interface NewMasterPasswordProps {
  label: string
  value: TypedTwice
  /**
   * Gets both texts each time, the changed one and the other as it was in `value`, so the parent
   * can store the result as it comes.
   */
  onChange: (value: TypedTwice) => void
  /**
   * Each message appears at the field of the same name. Nothing is checked here, so without it
   * both fields show no error.
   */
  problem?: Partial<TypedTwice>
}

/** Asks for a new master password, twice. */
export function NewMasterPassword({ label, value, onChange, problem }: NewMasterPasswordProps) {
  const t = useText()
  return (
    <>
      <FormField
        label={label}
        error={problem?.password}
        hint={t(
          'At least 12 characters, such as four words that do not belong together. Not the password of your account: the server hears that one whenever you sign in.',
        )}
      >
        <PasswordInput
          // The browser would keep it with the password of the account, or in its place.
          autoComplete="off"
          value={value.password}
          onChange={event => onChange({ ...value, password: event.target.value })}
        />
      </FormField>
      <FormField label={t('Repeat the master password')} error={problem?.repeated}>
        <PasswordInput
          autoComplete="off"
          value={value.repeated}
          onChange={event => onChange({ ...value, repeated: event.target.value })}
        />
      </FormField>
    </>
  )
}
