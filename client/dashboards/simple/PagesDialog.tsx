import { useState } from 'react'
import { useText } from '#client/dashboards/simple/copy.ts'
import { useBookAtOpening } from '#client/dashboards/simple/useBookAtOpening.ts'
import { useRemovalConfirmation } from '#client/ui/feedback/useRemovalConfirmation.ts'
import { RiridaArrowDown } from '#client/ui/icons/RiridaArrowDown.ts'
import { RiridaArrowUp } from '#client/ui/icons/RiridaArrowUp.ts'
import { RiridaTrash } from '#client/ui/icons/RiridaTrash.ts'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { HOME_PAGE, LONGEST_PAGE_TITLE } from '#common/dashboards/simple/limits.ts'
import type { SimplePage } from '#common/dashboards/simple/widgets.ts'

/** Names the pages, puts them in order and takes some away. The overview stays the first. */
export default function PagesDialog({ onClose }: { onClose: () => void }) {
  const t = useText()
  const { confirmRemoval } = useRemovalConfirmation()
  const { book, slide, goSlide, isStale, save } = useBookAtOpening()
  const [pages, setPages] = useState(book.pages)

  const rename = (id: string, title: string) =>
    setPages(now => now.map(page => (page.id === id ? { ...page, title } : page)))
  const swap = (at: number) => setPages(now => now.toSpliced(at, 2, now[at + 1]!, now[at]!))
  async function remove({ id, title }: SimplePage) {
    if (await confirmRemoval(title, t('Its widgets go with it. All work stays where it is.')))
      setPages(now => now.filter(page => page.id !== id))
  }
  return (
    <FormDialog
      title={t('Manage pages')}
      saveLabel={t('Save')}
      canSave={!isStale && pages.slice(1).every(({ title }) => title.trim())}
      save={async () => {
        await save(pages.map(page => ({ ...page, title: page.title.trim() })))
        if (!pages.some(({ id }) => id === slide.id)) goSlide(HOME_PAGE)
      }}
      onClose={onClose}
    >
      <ul className="flex flex-col gap-sm">
        {pages.map((page, at) => (
          <li key={page.id} className="flex items-center gap-xs">
            <Input
              aria-label={t('Name of page {0}', at + 1)}
              placeholder={at ? undefined : t('Overview')}
              maxLength={LONGEST_PAGE_TITLE}
              value={page.title}
              onChange={event => rename(page.id, event.target.value)}
            />
            {at > 0 && (
              <>
                <RiridaIconButton
                  label={t('Earlier · {0}', page.title)}
                  disabled={at === 1}
                  onClick={() => swap(at - 1)}
                >
                  <RiridaArrowUp size={16} />
                </RiridaIconButton>
                <RiridaIconButton
                  label={t('Later · {0}', page.title)}
                  disabled={at === pages.length - 1}
                  onClick={() => swap(at)}
                >
                  <RiridaArrowDown size={16} />
                </RiridaIconButton>
                <RiridaIconButton label={t('Remove · {0}', page.title)} onClick={() => void remove(page)}>
                  <RiridaTrash size={16} />
                </RiridaIconButton>
              </>
            )}
          </li>
        ))}
      </ul>
    </FormDialog>
  )
}
