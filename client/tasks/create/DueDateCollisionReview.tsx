import { useState } from 'react'
import { useDates } from '#client/core/text/useDates.ts'
import { useText } from '#client/tasks/create/copy.ts'
import { BeforeAfterRow, ReviewDialog } from '#client/ui/feedback/ReviewDialog.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Radio, RadioGroup } from '#client/ui/kit/RadioGroup.tsx'
import type { CollisionChoice, DueDateCollision } from '#common/tasks/scheduleReview.ts'

interface DueDateCollisionReviewProps {
  collision: DueDateCollision
  /** Of the new task. */
  taskTitle: string
  onApply: (choice: CollisionChoice) => void
  onCancel: () => void
}

/** Asks which work waits if somebody has too much on one day, and shows what comes of each answer. */
export function DueDateCollisionReview({ collision, taskTitle, onApply, onCancel }: DueDateCollisionReviewProps) {
  const t = useText()
  const { formatDate } = useDates()
  const [choice, setChoice] = useState<CollisionChoice>('new')
  const { suggested, rows } = collision
  const day = rows[0]!.due
  /** What moves stands out from what stays. */
  const show = (from: string, to: string) =>
    to === from ? <span className="text-muted">{formatDate(to)}</span> : <b>{formatDate(to)}</b>
  return (
    <ReviewDialog
      open
      onOpenChange={isOpen => isOpen || onCancel()}
      title={t('Overlapping due dates')}
      description={t('An assignee already has open work due that day. Choose which dates to use.')}
      footer={
        <>
          <Button variant="outline" onClick={onCancel}>
            {t('Cancel')}
          </Button>
          <Button onClick={() => onApply(choice)}>{t('Apply and create')}</Button>
        </>
      }
    >
      <RadioGroup
        aria-label={t('Overlapping due dates')}
        value={choice}
        onValueChange={value => setChoice(value as CollisionChoice)}
        className="grid gap-sm"
      >
        <Radio value="new">{t('Postpone the new task')}</Radio>
        <Radio value="existing">{t('Postpone existing work')}</Radio>
        <Radio value="keep">{t('Keep all due dates')}</Radio>
      </RadioGroup>
      <BeforeAfterRow
        before={<Dated title={taskTitle} day={formatDate(day)} />}
        after={show(day, choice === 'new' ? suggested : day)}
      />
      {rows.map(({ id, title, due, next, people }) => (
        <BeforeAfterRow
          key={id}
          before={<Dated title={title} day={formatDate(due)} people={people} />}
          after={show(due, choice === 'existing' ? next : due)}
        />
      ))}
    </ReviewDialog>
  )
}

function Dated({ title, day, people = [] }: { title: string; day: string; people?: string[] }) {
  return (
    <>
      <b dir="auto" className="block">
        {title}
      </b>
      {day}
      {people.map(name => (
        <span key={name} dir="auto" className="block text-muted">
          {name}
        </span>
      ))}
    </>
  )
}
