import { useState } from 'react'
import { useSearchParams } from 'react-router'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { announceCases } from '#client/support/data.ts'
import { useText } from '#client/support/staff/copy.ts'
import { clearSupportCase, listSupportQueue } from '#client/support/staff/data.ts'
import { SupportBatchCategoryChange } from '#client/support/staff/SupportBatchCategoryChange.tsx'
import { TicketDialog } from '#client/support/TicketDialog.tsx'
import { TicketRow } from '#client/support/TicketRow.tsx'
import { useCaseNews } from '#client/support/useCaseNews.ts'
import { useCodeLabel } from '#client/support/useCodeLabel.ts'
import { useRunner } from '#client/support/useRunner.ts'
import { useSupportAnswer } from '#client/support/useSupportAnswer.ts'
import { useSettled } from '#client/ui/command/useSettled.ts'
import { RiridaEye } from '#client/ui/icons/RiridaEye.ts'
import { RiridaEyeOff } from '#client/ui/icons/RiridaEyeOff.ts'
import { RiridaSupport } from '#client/ui/icons/RiridaSupport.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { EmptyState } from '#client/ui/kit/EmptyState.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { RiridaSearchInput } from '#client/ui/kit/RiridaSearchInput.tsx'
import { RiridaToolbar } from '#client/ui/kit/RiridaToolbar.tsx'
import { SegmentedControl } from '#client/ui/kit/SegmentedControl.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { ContentSkeleton } from '#client/ui/loaders/ContentSkeleton.tsx'
import type { SupportQueue, SupportQueueSearch } from '#common/support/staff/functions.ts'
import { type SupportQueueView, supportQueueViews } from '#common/support/staff/queue.ts'
import type { SupportTicketRow } from '#common/support/tickets.ts'

const mostSelected = 25
const all = 'all'

/** The cases of all customers, for those who answer them. */
export default function StaffDesk() {
  const t = useText()
  const { categoryName } = useCodeLabel()
  const [search, setSearch] = useSearchParams()
  const [text, setText] = useState('')
  const [selected, setSelected] = useState<SupportTicketRow[]>()
  const [definitions, setDefinitions] = useState<SupportQueue['definitions']>([])
  useCaseNews(true)
  const change = (name: string, value: string | null) =>
    setSearch(now => {
      now.delete(name)
      if (value) now.set(name, value)
      return now
    })
  const openId = search.get('ticket')
  const view = supportQueueViews.find(each => each === search.get('view')) ?? 'open'
  const category = search.get('category') ?? ''
  const wanted: SupportQueueSearch = {
    view,
    category: category || undefined,
    text: useSettled(text.trim()) || undefined,
    customer_workspace: search.get('customerWorkspace') ?? undefined,
    requester: search.get('requester') ?? undefined,
  }
  const isNarrowed = !!(wanted.customer_workspace || wanted.requester)
  const views: Record<SupportQueueView, string> = {
    open: t('All open'),
    mine: t('Mine'),
    team: t('Team queue'),
    cleared: t('Hidden'),
    history: t('History'),
  }
  return (
    <section className="grid gap-md" aria-label={t('Support tickets')}>
      <RiridaToolbar>
        <SegmentedControl
          value={view}
          onValueChange={next => change('view', next)}
          ariaLabel={t('Which tickets')}
          options={supportQueueViews.map(value => ({ value, label: views[value] }))}
        />
        <RiridaSearchInput
          className="min-w-[200px] flex-1"
          aria-label={t('Search tickets')}
          placeholder={t('Search tickets')}
          value={text}
          onChange={({ target }) => setText(target.value)}
        />
        <Select value={category || all} onValueChange={next => change('category', next === all ? null : next)}>
          <SelectTrigger aria-label={t('Category')} className="w-[180px]">
            <SelectValue />
          </SelectTrigger>
          <SelectContent>
            <SelectItem value={all}>{t('All categories')}</SelectItem>
            {definitions.map(({ id }) => (
              <SelectItem key={id} value={id}>
                {categoryName(id, definitions)}
              </SelectItem>
            ))}
          </SelectContent>
        </Select>
        {!selected && view !== 'history' && (
          <Button variant="secondary" onClick={() => setSelected([])}>
            {t('Select several')}
          </Button>
        )}
      </RiridaToolbar>
      {isNarrowed && (
        <Notice
          tone="info"
          action={
            <Button variant="link" onClick={() => setSearch({ management: 'support' })}>
              {t('Show all tickets')}
            </Button>
          }
        >
          {t('Only the tickets of one customer are shown.')}
        </Notice>
      )}
      {selected && (
        <SupportBatchCategoryChange
          selected={selected}
          definitions={definitions}
          onDone={() => setSelected(undefined)}
        />
      )}
      <Queue
        key={JSON.stringify(wanted)}
        search={wanted}
        openId={openId}
        open={id => change('ticket', id)}
        selected={selected}
        onSelect={setSelected}
        onDefinitions={setDefinitions}
      />
      {openId && <TicketDialog key={openId} id={openId} isStaff onClose={() => change('ticket', null)} />}
    </section>
  )
}

interface QueueProps {
  search: SupportQueueSearch
  openId: string | null
  open: (id: string) => void
  /** While staff choose several, the rows are boxes to tick. */
  selected?: SupportTicketRow[]
  onSelect: (rows: SupportTicketRow[]) => void
  onDefinitions: (definitions: SupportQueue['definitions']) => void
}

/** One search, with as many of its cases as somebody has asked for. */
function Queue({ search, openId, open, selected, onSelect, onDefinitions }: QueueProps) {
  const t = useText()
  const { answer, error, reload } = useSupportAnswer(async () => {
    const queue = await listSupportQueue({ ...search, __fresh: true })
    onDefinitions(queue.definitions)
    return queue
  })
  const [more, setMore] = useState<SupportQueue>()
  const { run, busy, error: problem } = useRunner(() => {})
  const first = answer?.cases ?? []
  const known = new Set(first.map(({ id }) => id))
  const rows = [...first, ...(more?.cases ?? []).filter(({ id }) => !known.has(id))]
  const next = more ? more.next : answer?.next
  const loadMore = () =>
    run(async () => {
      const page = await listSupportQueue({ ...search, after: next!, __fresh: true })
      setMore({ ...page, cases: [...(more?.cases ?? []), ...page.cases] })
    })
  const isCleared = search.view === 'cleared'
  const clear = (row: SupportTicketRow) =>
    run(async () => {
      await clearSupportCase({ case_id: row.id, cleared: !isCleared })
      setMore(now => now && { ...now, cases: now.cases.filter(({ id }) => id !== row.id) })
      announceCases()
    })

  if (!answer && !error) return <ContentSkeleton variant="rows" />
  return (
    <>
      {!!(error ?? problem) && (
        <Notice tone="danger" onRetry={error ? reload : undefined}>
          {localizeUiError(error ?? problem)}
        </Notice>
      )}
      {answer && !rows.length && (
        <EmptyState
          icon={RiridaSupport}
          title={t('No tickets here')}
          description={t('New questions of customers show up by themselves.')}
        />
      )}
      <ul>
        {rows.map(row => {
          const isSelected = selected?.some(({ id }) => id === row.id)
          if (selected)
            return (
              <li key={row.id} className="border-b border-grid py-sm">
                <Checkbox
                  checked={isSelected}
                  disabled={!isSelected && selected.length >= mostSelected}
                  onCheckedChange={isOn =>
                    onSelect(isOn ? [...selected, row] : selected.filter(({ id }) => id !== row.id))
                  }
                >
                  <bdi>{row.title}</bdi>
                </Checkbox>
              </li>
            )
          const label = isCleared ? t('Restore to my queue') : t('Hide from my queue')
          return (
            <TicketRow
              key={row.id}
              row={row}
              definitions={answer?.definitions ?? []}
              isOpen={row.id === openId}
              open={open}
              tools={
                search.view !== 'history' && (
                  <RiridaIconButton
                    label={`${label} · ${row.title}`}
                    data-tooltip={label}
                    disabled={busy}
                    onClick={() => void clear(row)}
                  >
                    {isCleared ? <RiridaEye size={16} /> : <RiridaEyeOff size={16} />}
                  </RiridaIconButton>
                )
              }
            />
          )
        })}
      </ul>
      {next && (
        <Button variant="secondary" className="justify-self-center" busy={busy} onClick={() => void loadMore()}>
          {t('Show more')}
        </Button>
      )}
    </>
  )
}
