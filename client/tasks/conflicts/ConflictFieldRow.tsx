import { useText } from '#client/tasks/conflicts/copy.ts'
import { markDifference } from '#client/tasks/conflicts/markDifference.ts'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { classNames } from '#client/ui/kit/classNames.ts'

export type Side = 'current' | 'incoming'

interface ConflictFieldRowProps {
  label: string
  changed: boolean
  /** Both versions as people read them. */
  values: Record<Side, string>
  /** Who has written them, as far as that is known. */
  authors: Record<Side, string>
  /** The one that stands, or is going to. */
  chosen?: Side
  /** Missing where nobody decides any more. */
  onChoose?: (side: Side) => void
  isSaving: boolean
}

/** A field in both versions, side by side. */
export function ConflictFieldRow({
  label,
  changed,
  values,
  authors,
  chosen,
  onChoose,
  isSaving,
}: ConflictFieldRowProps) {
  const t = useText()
  const names = { current: t('Current'), incoming: t('Incoming') }
  const marked = markDifference(values.current, values.incoming)
  const choices = { current: t('Choose current'), incoming: t('Choose incoming') }
  return (
    <section className="grid gap-sm">
      <h3 className="flex items-center gap-sm type-h3">
        <bdi>{label}</bdi>
        {changed && <Badge variant="secondary">{t('Changed')}</Badge>}
      </h3>
      <div className="grid gap-md md:grid-cols-2">
        {(['current', 'incoming'] as const).map(side => (
          <div
            key={side}
            className={classNames(
              'grid content-start justify-items-start gap-sm rounded-md p-md',
              chosen === side ? 'bg-primary-soft' : 'bg-surface-2',
            )}
          >
            <small className="text-muted">
              {names[side]}
              {authors[side] && (
                <>
                  {' · '}
                  <bdi>{authors[side]}</bdi>
                </>
              )}
            </small>
            <p dir="auto" className="w-full text-start wrap-anywhere whitespace-pre-wrap">
              {marked[side].map((part, at) =>
                at === 1 && part && changed ? (
                  <mark key={at} className="rounded-sm bg-press font-medium text-inherit">
                    {part}
                  </mark>
                ) : (
                  part
                ),
              )}
            </p>
            {changed && onChoose && (
              <Button
                size="sm"
                variant="secondary"
                aria-pressed={chosen === side}
                disabled={isSaving}
                onClick={() => onChoose(side)}
              >
                {choices[side]}
              </Button>
            )}
          </div>
        ))}
      </div>
    </section>
  )
}
