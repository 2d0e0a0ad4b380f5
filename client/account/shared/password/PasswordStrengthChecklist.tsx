import './password.css'
import { passwordStrength } from '#client/account/password/passwordStrength.ts'
import { useText } from '#client/account/shared/password/copy.ts'
import { classNames } from '#client/ui/kit/classNames.ts'
import { CheckGlyph, CloseGlyph } from '#client/ui/kit/glyphs.tsx'
import { RiridaBadge } from '#client/ui/kit/RiridaBadge.tsx'
import { PASSWORD_MIN_LENGTH, passwordRuleState } from '#common/account/passwordPolicy.ts'

interface PasswordStrengthChecklistProps {
  password: string
  confirmPassword?: string
  currentPassword?: string
  /** Whether the password has to be repeated. */
  includeMatch?: boolean
  /** Whether it takes the place of another one. */
  includeDifferent?: boolean
  appearance?: 'list' | 'chips'
  className?: string
}

const sparks = Array.from({ length: 8 }, (_, index) => index)

/** Which rules a new password keeps already. */
export function PasswordStrengthChecklist({
  password,
  confirmPassword = '',
  currentPassword = '',
  includeMatch,
  includeDifferent,
  appearance = 'list',
  className,
}: PasswordStrengthChecklistProps) {
  const t = useText()
  const { key, tone } = passwordStrength(password)
  const isRepeated = confirmPassword === password
  const isSame = !!password && currentPassword === password
  const isDifferent = !!password && !!currentPassword && !isSame
  const rules = passwordRuleState(password)
  const rows: { key: string; label: string; isMet: boolean; hasFailed?: boolean }[] = [
    { key: 'minimumLength', label: t('At least {0} characters', PASSWORD_MIN_LENGTH), isMet: rules.minimumLength },
    { key: 'lowercase', label: t('One lowercase letter'), isMet: rules.lowercase },
    { key: 'uppercase', label: t('One uppercase letter'), isMet: rules.uppercase },
    { key: 'number', label: t('One number'), isMet: rules.number },
    { key: 'special', label: t('One special character'), isMet: rules.special },
  ]
  if (includeMatch) {
    const hasFailed = !!confirmPassword && !isRepeated
    const label = hasFailed ? t('Passwords do not match') : t('Passwords match')
    rows.push({ key: 'matches', label, isMet: !!confirmPassword && isRepeated, hasFailed })
  }
  if (includeDifferent) {
    const label = isSame ? t('Must differ from current password') : t('Different from current password')
    rows.push({ key: 'different', label, isMet: isDifferent, hasFailed: isSame })
  }

  return (
    <div aria-live="polite" className={classNames('rd-password-rules', className)} data-appearance={appearance}>
      <div className="flex items-center gap-sm">
        {t('Password strength')}
        <RiridaBadge tone={tone} data-password-strength={key}>
          {{ weak: t('Weak'), good: t('Good'), strong: t('Strong') }[key]}
          {appearance === 'chips' && key === 'strong' && (
            <span aria-hidden className="rd-sparks">
              {sparks.map(index => (
                <i key={index} style={{ rotate: `${index * 45}deg` }} />
              ))}
            </span>
          )}
        </RiridaBadge>
      </div>
      <ul>
        {rows.map(({ key, label, isMet, hasFailed }) => (
          <li key={key} data-password-requirement={key} data-met={isMet} data-failed={hasFailed || undefined}>
            {isMet ? (
              <CheckGlyph />
            ) : hasFailed ? (
              <CloseGlyph />
            ) : (
              appearance === 'list' && <i aria-hidden className="rd-password-rules__open" />
            )}
            {label}
            {isMet && <span className="sr-only">{t('Done')}</span>}
          </li>
        ))}
      </ul>
    </div>
  )
}
