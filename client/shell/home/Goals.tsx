import { type FormEvent, useState } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useText } from '#client/shell/home/copy.ts'
import { addGoal } from '#client/shell/home/data.ts'
import { HomeSection } from '#client/shell/home/HomeSection.tsx'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { Input } from '#client/ui/kit/Input.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { useLateLayer } from '#client/ui/kit/useLateLayer.ts'
import { StatusProgressCircle } from '#client/ui/status/StatusProgressCircle.tsx'
import type { RecordOf } from '#common/core/records.ts'

const GoalPopover = lazyPage(() => import('#client/shell/home/GoalPopover.tsx'), 'GoalPopover')

/** What somebody wants to reach. Nobody else sees it. */
export function Goals({ email }: { email: string }) {
  const t = useText()
  const { records: goals, isLoading } = useRecords('PersonalGoal', { limit: 50 })
  const [isAdding, setIsAdding] = useState(false)
  const add = (
    <RiridaIconButton label={t('Add a goal')} aria-expanded={isAdding} onClick={() => setIsAdding(!isAdding)}>
      <RiridaPlus size={16} />
    </RiridaIconButton>
  )
  return (
    <HomeSection title={t('Goals')} actions={add}>
      {isAdding && <NewGoal email={email} close={() => setIsAdding(false)} />}
      <ul className="home-goals">
        {goals.map(goal => (
          <Goal key={goal.id} goal={goal} />
        ))}
      </ul>
      {!goals.length && !isLoading && !isAdding && (
        <p className="home-hint">{t('What you want to reach in the next months stands here.')}</p>
      )}
    </HomeSection>
  )
}

function NewGoal({ email, close }: { email: string; close: () => void }) {
  const t = useText()
  const [title, setTitle] = useState('')
  const [isBusy, setIsBusy] = useState(false)
  async function add(event: FormEvent) {
    event.preventDefault()
    const text = title.trim()
    if (!text || isBusy) return
    setIsBusy(true)
    const isAdded = await attempt(() => addGoal(text, email), { failed: t('Could not add goal') })
    setIsBusy(false)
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

function Goal({ goal }: { goal: RecordOf<'PersonalGoal'> }) {
  const t = useText()
  const late = useLateLayer(GoalPopover.preload)
  const { title, progress } = goal
  const button = (
    <button type="button" className="home-goal" {...(!late.isLoaded && late.reach)}>
      <StatusProgressCircle
        status={{ progress, color: 'var(--rd-text-muted)', group: progress === 100 ? 'done' : 'active' }}
        aria-hidden
      />
      <span dir="auto">{title}</span>
      <span>{t('{0}%', progress)}</span>
    </button>
  )
  return (
    <li>
      {late.isLoaded ? (
        <GoalPopover goal={goal} {...late.layer}>
          {button}
        </GoalPopover>
      ) : (
        button
      )}
    </li>
  )
}
