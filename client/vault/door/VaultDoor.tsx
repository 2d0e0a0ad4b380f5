/*
 * Frames the screens for setting up and unlocking: a drawing, a title, some lines, and whatever
 * fields the caller puts in. The whole is one form, so the button and the Enter key both end in
 * `submit`. The caller does the work and reports it back through `isBusy`.
 */
import '#client/vault/door/door.css'
import type { ReactNode, SubmitEvent } from 'react'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { classNames } from '#client/ui/kit/classNames.ts'

interface VaultDoorProps {
  title: string
  /** One line each. */
  lines: string[]
  /** The dial turns while a password is worked through. */
  isBusy?: boolean
  /**
   * Called without the event and not awaited; the caller has to set `isBusy` itself while it
   * works.
   */
  onSubmit?: () => void
  /** The fields, and the one button. */
  children?: ReactNode
}

/** The closed vault, and what it takes to open it. */
export function VaultDoor({ title, lines, isBusy, onSubmit, children }: VaultDoorProps) {
  const submit = (event: SubmitEvent) => {
    // Comes before the check, because the browser would otherwise reload the page even for a
    // submit that is ignored as busy.
    event.preventDefault()
    if (!isBusy) onSubmit?.()
  }
  // Each line is its own React key, so two equal lines in `lines` would clash.
  return (
    <AppPage className="vault-closed">
      <form noValidate onSubmit={submit} className={classNames('vault-door', isBusy && 'is-busy')}>
        <DoorDrawing />
        <h1>{title}</h1>
        <p>
          {lines.map(line => (
            <span key={line}>{line}</span>
          ))}
        </p>
        {children}
      </form>
    </AppPage>
  )
}

/**
 * Decoration only, hidden from screen readers. It takes its colour from the text around it, and
 * the class `vault-dial` marks the part that turns.
 */
const DoorDrawing = () => (
  <svg viewBox="0 0 128 112" fill="none" stroke="currentColor" strokeWidth="2.4" strokeLinecap="round" aria-hidden>
    <path
      d="M40 14h60a12 12 0 0 1 12 12v60a12 12 0 0 1-12 12H40Z"
      fill="currentColor"
      fillOpacity=".06"
      stroke="none"
    />
    <path d="M88 14.5Q60 13.2 36 14.3A12 12 0 0 0 24 26.5Q22.8 56 24 86a12 12 0 0 0 12 12q32 1.2 64 0a12 12 0 0 0 12-12q.9-22 .2-46" />
    <path d="M40 15q-1.6 41 0 82" />
    <path d="M19 36q5 .4 10 0M19 76q5 .4 10 0" strokeWidth="3" />
    <g className="vault-dial">
      <circle cx="76" cy="56" r="19" />
      <path d="M76 37v11M92.5 65.5l-9.5-5.5M59.5 65.5l9.5-5.5" />
      <circle cx="76" cy="56" r="7" />
    </g>
    <circle cx="107" cy="19" r="7" className="vault-ember" />
  </svg>
)
