/*
 * Lists up to 50 personal goals, with a form for a new one and tools that unfold beneath each
 * goal. Goals reads the records and decides whether the form is open; NewGoal and Goal send their
 * own changes and hand no record back, so the list follows from what useRecords delivers. Each
 * Goal keeps its own open state and slider position, independent of its neighbours. Requests run
 * through attempt, which carries the message for the case that they fail.
 */
import { type FormEvent, useId, useState } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useText } from '#client/shell/home/copy.ts'
import { addGoal, changeGoal, deleteGoal } from '#client/shell/home/data.ts'
import { HomeSection } from '#client/shell/home/HomeSection.tsx'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { useRemovalConfirmation } from '#client/ui/feedback/useRemovalConfirmation.ts'
import { UnreadHint } from '#client/ui/frame/UnreadHint.tsx'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Range } from '#client/ui/kit/Range.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { KeptRoom } from '#client/ui/loaders/KeptRoom.tsx'
import { StatusProgressCircle } from '#client/ui/status/StatusProgressCircle.tsx'
import type { RecordOf } from '#common/core/records.ts'

/** What somebody wants to reach. Nobody else sees it. */
export function Goals({ email }: { email: string }) {
  const t = useText()
  // Records that are already there stay visible while loading goes on. The error hint and the
  // introductory text appear just when there are no goals, nothing is loading and the form is
  // closed.
  const { records: goals, isLoading, error, reload } = useRecords('PersonalGoal', { limit: 50 })
  const [isAdding, setIsAdding] = useState(false)
  const add = (
    <RiridaIconButton label={t('Add a goal')} aria-expanded={isAdding} onClick={() => setIsAdding(!isAdding)}>
      <RiridaPlus size={16} />
    </RiridaIconButton>
  )
  return (
    <HomeSection title={t('Goals')} actions={add}>
      {isAdding && <NewGoal email={email} close={() => setIsAdding(false)} />}
      <KeptRoom name="home-goals" isWaiting={isLoading && !goals.length}>
        <ul className="home-goals">
          {goals.map(goal => (
            <Goal key={goal.id} goal={goal} />
          ))}
        </ul>
        {!goals.length &&
          !isLoading &&
          !isAdding &&
          (error ? (
            <UnreadHint onRetry={reload} />
          ) : (
            <p className="home-hint">{t('What you want to reach in the next months stands here.')}</p>
          ))}
      </KeptRoom>
    </HomeSection>
  )
}

/**
 * The form is mounted anew each time it opens, so it starts with an empty title. Enter submits it,
 * as it has no button, and Escape closes it without saving.
 */
function NewGoal({ email, close }: { email: string; close: () => void }) {
  const t = useText()
  const [title, setTitle] = useState('')
  const [isBusy, setIsBusy] = useState(false)
  async function add(event: FormEvent) {
    event.preventDefault()
    const text = title.trim()
    // A title of nothing but blanks is ignored. The check of isBusy keeps a second Enter from
    // creating the same goal twice while the first request is under way.
    if (!text || isBusy) return
    setIsBusy(true)
    const isAdded = await attempt(() => addGoal(text, email), { failed: t('Could not add goal') })
    setIsBusy(false)
    // Closes after a success alone. If adding fails, the form stays with its text, and the person
    // can press Enter again.
    if (isAdded) close()
  }
  return (
    <form onSubmit={event => void add(event)} className="mb-md">
      <Input
        // oxlint-disable-next-line jsx-a11y/no-autofocus -- it opens because somebody wants to write into it
        autoFocus
        aria-label={t('What do you want to reach?')}
        placeholder={t('What do you want to reach?')}
        maxLength={500}
        value={title}
        onChange={event => setTitle(event.target.value)}
        onKeyDown={event => event.key === 'Escape' && close()}
      />
    </form>
  )
}

/**
 * One goal as a button that unfolds its slider. The circle, the percentage and the slider all read
 * the same shown value, so they move together during a drag, before anything is saved.
 */
function Goal({ goal }: { goal: RecordOf<'PersonalGoal'> }) {
  const t = useText()
  const id = useId()
  const { title, progress } = goal
  const { confirmRemoval } = useRemovalConfirmation()
  const [isOpen, setIsOpen] = useState(false)
  // The position that is not yet stored, or undefined when the stored progress applies. Zero
  // counts as a position.
  const [moved, setMoved] = useState<number>()
  const shown = moved ?? progress

  /** As soon as the person lets go: they may leave the page without a further word. */
  async function save() {
    // Runs at each release of pointer or key, also for keys such as Tab that move nothing. Without
    // this check those would send a change that changes nothing.
    if (moved === undefined || moved === progress) return
    // Status and progress go out together so that they cannot disagree: 100 gives done, and 95
    // gives active, even for a goal that was done before.
    const patch = { progress: moved, status: moved === 100 ? ('done' as const) : ('active' as const) }
    await attempt(() => changeGoal(goal.id, patch), { failed: t('Could not change the goal') })
    // Clears the position if it is still the one that was sent. When 40 is being saved and the
    // person has meanwhile dragged on to 60, the state holds 60 and must stay, or the slider would
    // jump back under their finger.
    setMoved(now => (now === moved ? undefined : now))
  }

  // Waits for the person's confirmation, which names the goal by its title; without it nothing is
  // sent.
  async function remove() {
    if (await confirmRemoval(title))
      await attempt(() => deleteGoal(goal.id), { failed: t('Could not delete the goal') })
  }

  return (
    <li>
      <button
        type="button"
        aria-expanded={isOpen}
        aria-controls={id}
        className="home-goal"
        onClick={() => setIsOpen(!isOpen)}
      >
        <StatusProgressCircle
          status={{ progress: shown, color: 'var(--rd-text-muted)', group: shown === 100 ? 'done' : 'active' }}
          aria-hidden
        />
        <span dir="auto">{title}</span>
        <span>{t('{0}%', shown)}</span>
      </button>
      {isOpen && (
        <div id={id} className="home-goal-tools">
          <Range
            aria-label={t('Progress')}
            aria-valuetext={t('{0}%', shown)}
            max={100}
            step={5}
            value={shown}
            onChange={setMoved}
            onPointerUp={() => void save()}
            onKeyUp={() => void save()}
          />
          <Button variant="ghost" size="sm" onClick={() => void remove()}>
            {t('Delete')}
          </Button>
          <Button variant="secondary" size="sm" onClick={() => setIsOpen(false)}>
            {t('Close')}
          </Button>
        </div>
      )}
    </li>
  )
}
