import '#client/account/shared/password/password.css'
import { passwordStrength } from '#client/account/password/passwordStrength.ts'

const shape =
  'M12 22s8-3.5 8-10V5.5a1 1 0 0 0-1-1c-2.2 0-4.8-1.3-6.3-2.3a1.2 1.2 0 0 0-1.4 0C9.8 3.2 7.2 4.5 5 4.5a1 1 0 0 0-1 1V12c0 6.5 8 10 8 10Z'

/** Fills as the password gets stronger: decoration beside the words that say the same. */
export const PasswordStrengthShield = ({ password }: { password: string }) => (
  <svg
    aria-hidden
    viewBox="0 0 24 24"
    className="rd-password-shield"
    data-strength={password ? passwordStrength(password).key : 'empty'}
  >
    <path d={shape} />
    <path d={shape} />
  </svg>
)
