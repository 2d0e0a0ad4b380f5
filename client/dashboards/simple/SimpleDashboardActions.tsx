import { useState } from 'react'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { dispatchAppEvent } from '#client/core/data/changes.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useSimplePages } from '#client/dashboards/shared/useSimplePages.ts'
import { useText } from '#client/dashboards/simple/copy.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { RiridaEye } from '#client/ui/icons/RiridaEye.ts'
import { RiridaEyeOff } from '#client/ui/icons/RiridaEyeOff.ts'
import { RiridaLink } from '#client/ui/icons/RiridaLink.ts'
import { RiridaSearch } from '#client/ui/icons/RiridaSearch.ts'
import { RiridaSliders } from '#client/ui/icons/RiridaSliders.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { writeClipboardText } from '#client/ui/text/writeClipboardText.ts'
import { usePhoneLayout } from '#client/ui/viewport/usePhoneLayout.ts'

/** What can be done with the page of the simple view that is shown. */
export function SimpleDashboardActions({ onEdit }: { onEdit: () => void }) {
  const t = useText()
  const access = useWorkspaceAccess()
  const isPhone = usePhoneLayout()
  const { book, slide, savePages } = useSimplePages()
  const [isSaving, setIsSaving] = useState(false)
  const { hidden, widgets } = slide
  const size = isPhone ? 20 : 16

  async function toggleWidgets() {
    setIsSaving(true)
    const pages = book.pages.map(page => (page === slide ? { ...page, hidden: !hidden } : page))
    await attempt(() => savePages(pages, book.revision), { failed: t('Your dashboard was not changed') })
    setIsSaving(false)
  }

  async function copyLayout() {
    const { serializeSimpleDashboardLayout } = await import('#common/dashboards/sharedLayout.ts')
    const layout = serializeSimpleDashboardLayout(widgets, access)
    if (layout === '[]')
      return toast({ title: t('These widgets show what only you can see, so there is no link for them.') })
    await attempt(() => writeClipboardText(window.location.origin + createPageUrl('SimpleDashboard', { layout })), {
      failed: t('The link could not be copied'),
      done: t('Link copied. Whoever opens it sees their own work in these widgets.'),
    })
  }

  return (
    <>
      {isPhone && (
        <RiridaIconButton label={t('Search')} onClick={() => dispatchAppEvent('ririda:open-search', null)}>
          <RiridaSearch size={size} />
        </RiridaIconButton>
      )}
      {widgets.length > 0 && (
        <>
          <RiridaIconButton
            label={hidden ? t('Show widgets') : t('Hide widgets')}
            disabled={isSaving}
            onClick={() => void toggleWidgets()}
          >
            {hidden ? <RiridaEye size={size} /> : <RiridaEyeOff size={size} />}
          </RiridaIconButton>
          <RiridaIconButton label={t('Copy layout link')} onClick={() => void copyLayout()}>
            <RiridaLink size={size} />
          </RiridaIconButton>
        </>
      )}
      {isPhone ? (
        <RiridaIconButton label={t('Customize')} onClick={onEdit}>
          <RiridaSliders size={20} />
        </RiridaIconButton>
      ) : (
        <Button variant="outline" onClick={onEdit}>
          <RiridaSliders size={16} />
          {t('Customize')}
        </Button>
      )}
    </>
  )
}
