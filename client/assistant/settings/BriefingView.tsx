import '#client/ui/kit/Field.css'
import { Link } from 'react-router'
import { useText } from '#client/assistant/settings/copy.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import type { BriefingItem, DailyBriefing } from '#common/assistant/settings/briefing.ts'

/** Where an item leads, if anywhere. */
function briefingLink({ id, type, taskId, channelId }: BriefingItem) {
  if (type === 'Task' || taskId) return createPageUrl('TaskPermalink', { task_id: taskId ?? id })
  if (type === 'Meeting') return createPageUrl('Meet', { meeting: id, details: '1' })
  return channelId && createPageUrl('Chat', { channel: channelId })
}

interface BriefingViewProps {
  briefing: DailyBriefing
  onLeave: () => void
}

export function BriefingView({ briefing: { title, coverage, summary, sections }, onLeave }: BriefingViewProps) {
  const t = useText()
  return (
    <article className="flex flex-col gap-lg">
      <header>
        <h3>{title}</h3>
        <p className="rd-hint">{coverage}</p>
        {summary && (
          <p dir="auto" className="mt-md whitespace-pre-line">
            {summary}
          </p>
        )}
      </header>
      {sections.map(({ key, title, items }) => (
        <section key={key}>
          <h4 className="rd-label">{title}</h4>
          {items.length === 0 && <p className="text-muted">{t('No items found.')}</p>}
          <ul>
            {items.map(item => {
              const link = briefingLink(item)
              return (
                <li key={`${item.type}${item.id}`} className="py-xs">
                  {link ? (
                    <Button asChild variant="link">
                      <Link to={link} onClick={onLeave}>
                        <bdi>{item.title}</bdi>
                      </Link>
                    </Button>
                  ) : (
                    <bdi>{item.title}</bdi>
                  )}
                  {item.detail && (
                    <span className="text-muted">
                      {' · '}
                      <bdi>{item.detail}</bdi>
                    </span>
                  )}
                </li>
              )
            })}
          </ul>
        </section>
      ))}
    </article>
  )
}
