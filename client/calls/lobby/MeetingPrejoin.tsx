import '#client/calls/lobby/MeetingPrejoin.css'
import { type ReactNode, useEffect, useRef, useState } from 'react'
import { useText } from '#client/calls/lobby/copy.ts'
import { DeviceCheck, useDeviceCheck } from '#client/calls/lobby/DeviceCheck.tsx'
import type { Sending } from '#client/calls/shared/startCall.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'

export interface Prejoining extends Required<Sending> {
  name: string
  /** For the organizer. Nobody has to leave one. */
  email: string
}

interface MeetingPrejoinProps {
  title: string
  /** When it is, and who has called it. */
  details: (string | undefined)[]
  /** Who is signed in. */
  ownName?: string
  first: Pick<Prejoining, 'name' | 'email'>
  startsMuted: boolean
  /** Why they are not in yet. */
  problem?: ReactNode
  /** They come in by themselves, as soon as they may. */
  isWaiting?: boolean
  isJoining: boolean
  /** Whoever has to wait may change their mind meanwhile, so this asks for it at the door. */
  onJoin: (read: () => Prejoining) => void
  onSignIn: () => void
  /** The way out, for whoever has somewhere to go. */
  back?: ReactNode
}

/** Before a meeting: who somebody is, and what the others will see and hear of them. */
export function MeetingPrejoin(props: MeetingPrejoinProps) {
  const { title, details, ownName, first, startsMuted, problem, isWaiting, isJoining, onJoin, onSignIn, back } = props
  const t = useText()
  const [name, setName] = useState(first.name)
  const [email, setEmail] = useState(first.email)
  const check = useDeviceCheck({ microphone: !startsMuted, camera: true })
  const entry = useRef<Prejoining>(null!)
  useEffect(() => void (entry.current = { name: name.trim(), email: email.trim(), ...check.sending }))

  return (
    <form
      className="prejoin"
      onSubmit={event => {
        event.preventDefault()
        onJoin(() => entry.current)
      }}
    >
      <DeviceCheck {...check} />
      <div className="prejoin-words">
        <header>
          <h1 className="type-h2">
            <bdi>{title}</bdi>
          </h1>
          {details.map(
            detail =>
              detail && (
                <p key={detail} className="text-muted">
                  <bdi>{detail}</bdi>
                </p>
              ),
          )}
        </header>
        {ownName ? (
          <p>{t('You join as {0}.', ownName)}</p>
        ) : (
          <>
            <FormField label={t('Your name')}>
              <Input
                name="name"
                autoComplete="name"
                maxLength={80}
                value={name}
                onChange={({ target }) => setName(target.value)}
              />
            </FormField>
            <FormField label={t('Your email, if you like')} hint={t('Only the organizer sees it.')}>
              <Input
                type="email"
                dir="ltr"
                name="email"
                autoComplete="email"
                maxLength={320}
                value={email}
                onChange={({ target }) => setEmail(target.value)}
              />
            </FormField>
          </>
        )}
        {problem && <Notice tone={isWaiting ? 'info' : 'danger'}>{problem}</Notice>}
        <Button type="submit" size="lg" busy={isJoining} disabled={!ownName && name.trim().length < 2}>
          {t('Join the meeting')}
        </Button>
        {!ownName && (
          <Button type="button" variant="link" onClick={onSignIn}>
            {t('Sign in to join with your account')}
          </Button>
        )}
        {back}
      </div>
    </form>
  )
}
