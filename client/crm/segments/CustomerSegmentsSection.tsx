import '#client/crm/segments/segments.css'
import { Link } from 'react-router'
import { useRecords } from '#client/core/data/useRecords.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useCrmPage } from '#client/crm/foundation/shared/crmPage.ts'
import { useText } from '#client/crm/segments/copy.ts'
import { openSegmentEditor } from '#client/crm/segments/data.ts'
import { SegmentDetail } from '#client/crm/segments/SegmentDetail.tsx'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { EmptyListDrawing } from '#client/ui/kit/drawings.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { SidebarRow, SidebarRowLabel } from '#client/ui/sidebar/SidebarRow.tsx'
import { usePhoneLayout } from '#client/ui/viewport/usePhoneLayout.ts'

/** The customer segments that somebody sees, and one of them with those who belong to it today. */
export default function CustomerSegmentsSection() {
  const t = useText()
  const { record: asked, open, sections } = useCrmPage()
  const isPhone = usePhoneLayout()
  const { records: segments, isLoading, error, reload } = useRecords('CrmSegment', { sort: 'name', limit: 500 })
  const chosen = segments.find(({ id }) => id === asked) ?? (isPhone || asked ? undefined : segments[0])
  const add = () => openSegmentEditor({ onSaved: ({ id }) => open({ section: 'segments', record: id }) })

  function content() {
    if (!segments.length && (isLoading || error)) return <UnreadRecords error={error} reload={reload} />
    if (chosen) return <SegmentDetail key={chosen.id} segment={chosen} />
    return (
      <AppEmptyState
        illustration={<EmptyListDrawing />}
        title={asked ? t('This segment is gone, or not for you.') : t('No segments yet')}
        description={t('Create a segment using customer criteria and permitted record conditions.')}
        action={<Button onClick={add}>{t('New customer segment')}</Button>}
      />
    )
  }
  const isEmpty = !segments.length && !isLoading
  const Title = !chosen && (isPhone || isEmpty) ? 'h1' : 'h2'
  const groups = [
    [t('Shared'), segments.filter(({ visibility }) => visibility !== 'PERSONAL')],
    [t('Personal'), segments.filter(({ visibility }) => visibility === 'PERSONAL')],
  ] as const
  return (
    <div className="segments-page" data-open={!!asked || undefined} data-empty={isEmpty || undefined}>
      <aside className="segments-list">
        {sections}
        <header>
          <Title>{t('Customer segments')}</Title>
          <RiridaIconButton label={t('New customer segment')} onClick={add}>
            <RiridaPlus size={16} />
          </RiridaIconButton>
        </header>
        {groups.map(
          ([title, members]) =>
            members.length > 0 && (
              <section key={title} aria-label={title}>
                <h3>{title}</h3>
                {members.map(({ id, name }) => (
                  <SidebarRow key={id}>
                    <Link
                      to={createPageUrl('CRM', { section: 'segments', record: id })}
                      aria-current={id === chosen?.id ? 'page' : undefined}
                    >
                      <SidebarRowLabel>{name}</SidebarRowLabel>
                    </Link>
                  </SidebarRow>
                ))}
              </section>
            ),
        )}
      </aside>
      <main className="segments-one">{content()}</main>
    </div>
  )
}
