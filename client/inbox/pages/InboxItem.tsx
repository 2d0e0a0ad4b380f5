import { Suspense, useEffect, useEffectEvent, useMemo } from 'react'
import { useNavigate, useSearchParams } from 'react-router'
import { useRecords } from '#client/core/data/useRecords.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { hasEarlierPage } from '#client/core/navigation/hasEarlierPage.ts'
import { InboxDetail } from '#client/inbox/list/LateInboxDetail.ts'
import { useText } from '#client/inbox/shared/copy.ts'
import { noteInboxRowSeen, useOpenInboxRow } from '#client/inbox/useOpenInboxRow.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { EmptyListDrawing } from '#client/ui/kit/drawings.tsx'
import { PageLoader } from '#client/ui/loaders/PageLoader.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { usePhoneLayout } from '#client/ui/viewport/usePhoneLayout.ts'
import { groupInboxRows } from '#common/inbox/inboxRows.ts'

/** The notifications that an address names, the one that matters first. */
export function inboxItemIdsFromAddress(query: URLSearchParams) {
  const others = (query.get('item_ids') ?? '').split(',')
  const ids = [query.get('item_id') ?? query.get('inbox_item_id') ?? '', ...others]
  return [...new Set(ids.map(id => id.trim()).filter(Boolean))]
}

/** One row of the inbox as a page of its own. On a phone it leads on to what the row tells of. */
export default function InboxItem() {
  const t = useText()
  const navigate = useNavigate()
  const isPhone = usePhoneLayout()
  const [query] = useSearchParams()
  const search = useMemo(() => {
    const id = inboxItemIdsFromAddress(query)
    return id.length ? ({ query: { id }, sort: '-told_at', limit: 100 } as const) : null
  }, [query])
  const { records, isLoading, error, reload } = useRecords('InboxItem', search, { workspaceId: '' })
  const primary = search?.query.id[0]
  const rows = groupInboxRows(records)
  const row = rows.find(({ items }) => items.some(({ id }) => id === primary)) ?? rows[0]

  const openRow = useOpenInboxRow()
  const leadsOn = isPhone && !!row?.item.url && row.item.url !== createPageUrl('Inbox')
  const take = useEffectEvent(() => {
    if (!row) return
    if (leadsOn) void openRow(row, { replace: true })
    else noteInboxRowSeen(row)
  })
  const rowKey = row?.key
  useEffect(() => {
    if (rowKey) take()
  }, [rowKey, leadsOn])

  const goBack = () => (hasEarlierPage() ? void navigate(-1) : void navigate(createPageUrl('Inbox'), { replace: true }))
  if (leadsOn || (isLoading && !row)) return <PageLoader page label={t('Loading notification…')} />
  if (!row && error) return <UnreadRecords error={error} reload={reload} />
  if (!row)
    return (
      <AppEmptyState
        illustration={<EmptyListDrawing />}
        title={t('Notification not found')}
        description={t('This notification may have been deleted or moved out of this workspace.')}
        action={<Button onClick={goBack}>{t('Open Inbox')}</Button>}
      />
    )
  return (
    <main className="flex h-full flex-col">
      <Suspense fallback={<PageLoader page label={t('Loading notification…')} />}>
        <InboxDetail key={row.key} row={row} standalone onBack={goBack} />
      </Suspense>
    </main>
  )
}
