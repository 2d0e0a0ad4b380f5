/*
 * Shows a titled part of the recipients of a run, with a search field and a button for more. The
 * caller says whom to ask for and draws each row; the search text, loading, errors and the empty
 * state are handled here. Typed text is added to what the caller asks, so a search stays within
 * that part.
 */
import { type ReactNode, useDeferredValue, useState } from 'react'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useText } from '#client/crm/messaging/campaigns/copy.ts'
import { type Asked, useRecipients } from '#client/crm/messaging/campaigns/useRecipients.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { RiridaSearchInput } from '#client/ui/kit/RiridaSearchInput.tsx'
import type { CampaignRecipient } from '#common/crm/messaging/campaigns/recipients.ts'

interface RecipientListProps {
  run_id: string
  /** Of whom it tells. */
  asked: Omit<Asked, 'text'>
  title: string
  /**
   * Comes from the caller and is not narrowed by a search, so it can be larger than the number of
   * rows.
   */
  count: number
  /** Stands beside the title. */
  tools?: ReactNode
  /** What people read if there is nobody. */
  empty: string
  /**
   * Given straight to rows.map, so the element it returns must carry its own key.
   */
  children: (row: CampaignRecipient) => ReactNode
}

/** Some of those in a run, in which somebody can be searched for. */
export function RecipientList({ run_id, asked, title, count, tools, empty, children }: RecipientListProps) {
  const t = useText()
  const { decimal } = useCrmFormatters()
  const [typed, setTyped] = useState('')
  const text = useDeferredValue(typed.trim())
  // Without text the key is left out. The empty line waits for isRead, so that nobody is told the
  // list is empty before it has been read.
  const found = useRecipients(run_id, { ...asked, ...(text && { text }) })
  const { rows, isRead, hasMore, isLoading, loadMore, error, reload } = found
  return (
    <section aria-label={title}>
      <div className="campaign-head">
        <h2>
          {title} <span>{decimal(String(count))}</span>
        </h2>
        {tools}
        <RiridaSearchInput
          aria-label={t('Find a recipient')}
          placeholder={t('Find a recipient')}
          maxLength={120}
          value={typed}
          onChange={event => setTyped(event.target.value)}
        />
      </div>
      <ErrorNotice error={error} onRetry={reload} />
      <ul>{rows.map(children)}</ul>
      {isRead && !rows.length && (
        <p className="text-muted">{text ? t('Nobody here has this name, number or address.') : empty}</p>
      )}
      {hasMore && (
        <Button variant="ghost" size="sm" busy={isLoading} onClick={loadMore}>
          {t('Show more')}
        </Button>
      )}
    </section>
  )
}
