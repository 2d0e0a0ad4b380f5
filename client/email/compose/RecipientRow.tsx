import { type ClipboardEvent, type KeyboardEvent, type ReactNode, useRef, useState } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/email/compose/copy.ts'
import { RecipientChip } from '#client/email/compose/RecipientChip.tsx'
import { recipientRoleLabel } from '#client/email/shared/compose/recipientRoleLabel.ts'
import { useSaveOnLeave } from '#client/ui/editors/useSaveOnLeave.ts'
import type { EmailRecipient, RecipientRole } from '#common/email/compose/content.ts'
import { isEmailAddress, parseRecipients, sameAddress } from '#common/email/compose/parseRecipients.ts'

interface RecipientRowProps {
  /** How the mail reaches them. */
  way: RecipientRole
  recipients: readonly EmailRecipient[]
  onChange: (recipients: EmailRecipient[]) => void
  startsFocused?: boolean
  /** Stands at the end. */
  children?: ReactNode
}

/** Those to whom a mail goes in one way. Addresses are typed or pasted, one or many at once. */
export function RecipientRow({ way: role, recipients, onChange, startsFocused, children }: RecipientRowProps) {
  const t = useText()
  const { language } = useLanguage()
  const input = useRef<HTMLInputElement>(null)
  const [typed, setTyped] = useState('')
  const label = recipientRoleLabel(role, language)
  const people = recipients.filter(person => person.role === role)

  function add(text: string) {
    setTyped('')
    const isKnown = ({ address }: { address: string }) =>
      recipients.some(other => other.role === role && sameAddress(other.address, address))
    const added = parseRecipients(text).filter(person => !isKnown(person))
    if (added.length) onChange([...recipients, ...added.map(person => ({ role, ...person }))])
  }
  useSaveOnLeave(() => typed.trim() && add(typed))

  const remove = (person: EmailRecipient) => onChange(recipients.filter(other => other !== person))
  function edit(person: EmailRecipient) {
    remove(person)
    setTyped(person.address)
    input.current!.focus()
  }
  function answerKey(event: KeyboardEvent) {
    if (event.nativeEvent.isComposing) return
    const last = people.at(-1)
    if (event.key === 'Backspace' && !typed && last) {
      event.preventDefault()
      edit(last)
    }
    const isEnd =
      ['Enter', ',', ';', '،', '؛'].includes(event.key) || (event.key === ' ' && isEmailAddress(typed.trim()))
    if (!isEnd || event.ctrlKey || event.metaKey) return
    event.preventDefault()
    if (typed.trim()) add(typed)
  }
  function paste(event: ClipboardEvent) {
    const text = event.clipboardData.getData('text/plain')
    if (typed || !text.includes('@') || !/[,;<\n]/.test(text)) return
    event.preventDefault()
    add(text)
  }
  return (
    <div className="mail-to">
      <span aria-hidden>{label}</span>
      <div className="mail-people">
        {people.map(person => {
          const { address } = person
          const isWrong = !isEmailAddress(address.trim())
          return (
            <RecipientChip
              key={address}
              {...person}
              problem={isWrong ? t('“{0}” is no email address.', address) : undefined}
              onEdit={() => edit(person)}
              onRemove={() => remove(person)}
            />
          )
        })}
        <input
          ref={input}
          // oxlint-disable-next-line jsx-a11y/no-autofocus -- the person has just asked to write
          autoFocus={startsFocused}
          aria-label={label}
          type="text"
          inputMode="email"
          autoCapitalize="off"
          autoComplete="off"
          spellCheck={false}
          dir="ltr"
          maxLength={20_000}
          value={typed}
          onChange={({ target }) => setTyped(target.value)}
          onKeyDown={answerKey}
          onPaste={paste}
          onBlur={() => typed.trim() && add(typed)}
        />
      </div>
      {children && <span className="mail-to-tools">{children}</span>}
    </div>
  )
}
