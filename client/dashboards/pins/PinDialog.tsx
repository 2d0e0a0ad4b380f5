import { useState } from 'react'
import { useText } from '#client/dashboards/pins/copy.ts'
import type { Pinning } from '#client/dashboards/shared/openPin.ts'
import { useBookAtOpening } from '#client/dashboards/simple/useBookAtOpening.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { LONGEST_WIDGET_TITLE } from '#common/dashboards/simple/limits.ts'
import { MOST_WIDGETS } from '#common/dashboards/simple/widgets.ts'
import { dashboardPinEntry, isSameDashboardPin } from '#common/dashboards/simpleHome.ts'

/** Asks for a name and a page. What stands on the page already, or has no room there, is said before anything is saved. */
export default function PinDialog({ source, title, onClose }: Pinning & { onClose: () => void }) {
  const t = useText()
  const { book, slide, ready, failed, retry, isStale, save: savePages } = useBookAtOpening()
  const [name, setName] = useState(title.slice(0, LONGEST_WIDGET_TITLE))
  const [chosen, setChosen] = useState<string>()
  const { pages } = book
  const page = pages.find(({ id }) => id === chosen) ?? slide
  const isPinned = page.widgets.some(widget => isSameDashboardPin(widget, source))
  const isFull = page.widgets.length >= MOST_WIDGETS

  async function save() {
    const entry = dashboardPinEntry({ ...source, title: name.trim() })
    await savePages(pages.map(each => (each === page ? { ...each, widgets: [...each.widgets, entry] } : each)))
    toast({ title: t('Pinned') })
    return true
  }

  return (
    <FormDialog
      title={t('Pin')}
      saveLabel={t('Pin')}
      canSave={ready && !!name.trim() && !isPinned && !isFull && !isStale}
      save={save}
      onClose={onClose}
    >
      <FormField label={t('Name')}>
        <Input
          dir="auto"
          maxLength={LONGEST_WIDGET_TITLE}
          value={name}
          onChange={event => setName(event.target.value)}
        />
      </FormField>
      {ready && (
        <ChoiceField
          label={t('Page')}
          value={page.id}
          onChange={setChosen}
          options={pages.map(({ id, title }) => [id, title || t('Overview')])}
        />
      )}
      {failed && <Notice onRetry={retry}>{t('Your pages could not be loaded.')}</Notice>}
      {isPinned ? (
        <Notice tone="info">{t('It is on this page already.')}</Notice>
      ) : (
        isFull && <Notice>{t('This page is full. Choose another one.')}</Notice>
      )}
    </FormDialog>
  )
}
