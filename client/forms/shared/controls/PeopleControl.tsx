/*
 * Gathers members and outside people in one array, told apart by `external: true`. Members are
 * picked in a lazily loaded part that public forms do not draw, and outsiders are typed into
 * `Outsider` and shown as chips. Both ways of adding go through `add`, which keeps one entry per
 * identity.
 */
import { Suspense, useState } from 'react'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useText } from '#client/forms/shared/copy.ts'
import type { FormControlProps } from '#client/forms/shared/formField.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { CloseGlyph } from '#client/ui/kit/glyphs.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { normalizeEmail } from '#common/access/principals.ts'
import { isRecord } from '#common/core/isRecord.ts'
import { userDisplayName } from '#common/core/text/displayName.ts'
import { type OutsidePerson } from '#common/forms/answers.ts'

export type Entry = Record<string, unknown>

/** Visitors see nobody of them. */
const Members = lazyPage(() => import('#client/forms/shared/controls/Members.tsx'), 'Members')

/** Tells one chosen person from another. */
const identityOf = ({ email, id, name }: Entry) => [email, id, name].map(normalizeEmail).find(Boolean) ?? ''

/** Members of the workspace, and others by their names. */
export default function PeopleControl(props: FormControlProps) {
  const t = useText()
  const { value, onChange, isPublic } = props
  const [isAdding, setIsAdding] = useState(false)
  // An entry that is no record becomes `{ name: each }`, so a plain text in the array still counts
  // as a person. A value that is no array counts as nobody.
  const chosen = (Array.isArray(value) ? value : []).map((each): Entry => (isRecord(each) ? each : { name: each }))
  // The identity is the first of email, id and name that is not empty. Two people named 'Guest'
  // with different emails both get in; without email or id, the second is dropped. A person with
  // no identity at all is not added.
  function add(person: object) {
    const identity = identityOf(person as Entry)
    if (identity && !chosen.some(other => identityOf(other) === identity)) onChange([...chosen, person])
  }
  const outside = chosen.filter(({ external }) => external === true)
  return (
    <div className="form-stack">
      {!isPublic && (
        <Suspense fallback={<div className="rd-field" />}>
          <Members {...props} chosen={chosen} add={add} />
        </Suspense>
      )}
      {outside.length > 0 && (
        <div className="form-people">
          {outside.map(person => {
            // The identity also serves as the name to fall back on, for instance when just an
            // email was given.
            const name = userDisplayName(person, identityOf(person))
            // Removal compares the objects themselves. That works because `outside` is filtered
            // from this same `chosen` array and holds the same objects.
            return (
              <span key={identityOf(person)} className="form-people-chip">
                <bdi>{name}</bdi>
                <RiridaIconButton
                  label={t('Remove {0}', name)}
                  onClick={() => onChange(chosen.filter(other => other !== person))}
                >
                  <CloseGlyph />
                </RiridaIconButton>
              </span>
            )
          })}
        </div>
      )}
      {isAdding ? (
        <Outsider
          onAdd={person => {
            // The small form closes even if `add` finds the person already chosen.
            add(person)
            setIsAdding(false)
          }}
          onCancel={() => setIsAdding(false)}
        />
      ) : (
        <Button
          type="button"
          variant="outline"
          size="sm"
          className="justify-self-start"
          onClick={() => setIsAdding(true)}
        >
          {t('Add outside person')}
        </Button>
      )}
    </div>
  )
}

function Outsider({ onAdd, onCancel }: { onAdd: (person: OutsidePerson) => void; onCancel: () => void }) {
  const t = useText()
  // This state goes when the form closes, so the next person starts with empty inputs.
  const [typed, setTyped] = useState({ firstName: '', lastName: '', email: '' })
  // The inputs keep the raw text, so a space can be typed inside a name. The button and the answer
  // use these trimmed copies.
  const [firstName, lastName, email] = [typed.firstName.trim(), typed.lastName.trim(), typed.email.trim()]
  const input = (key: keyof typeof typed, label: string, type = 'text') => (
    <Input
      id={undefined}
      type={type}
      aria-label={label}
      placeholder={label}
      value={typed[key]}
      onChange={({ target }) => setTyped({ ...typed, [key]: target.value })}
    />
  )
  // One filled part is enough to add somebody. A first name 'A' without a last name gives 'A ',
  // trimmed to 'A'; an email alone leaves `name` empty.
  return (
    <div className="form-person">
      {input('firstName', t('First name'))}
      {input('lastName', t('Last name'))}
      {input('email', t('Optional email'), 'email')}
      <div className="form-row">
        <Button
          type="button"
          size="sm"
          disabled={!firstName && !lastName && !email}
          onClick={() => onAdd({ firstName, lastName, email, name: `${firstName} ${lastName}`.trim(), external: true })}
        >
          {t('Add person')}
        </Button>
        <Button type="button" size="sm" variant="ghost" onClick={onCancel}>
          {t('Cancel')}
        </Button>
      </div>
    </div>
  )
}
