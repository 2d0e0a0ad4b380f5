import '#client/tasks/views/previews/previews.css'
import { useState } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/tasks/views/previews/copy.ts'
import { ViewTypePreview } from '#client/tasks/views/previews/ViewTypePreview.tsx'
import { useAddView } from '#client/tasks/views/saved/useAddView.ts'
import { viewTypes } from '#client/tasks/views/saved/viewTypes.ts'
import { Dialog, DialogContent, DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { useDesktopPointer } from '#client/ui/viewport/useDesktopPointer.ts'
import { pickLanguageText } from '#common/core/text/language.ts'

/** Offers a new view of each type, and shows beside them what the one looks like to which somebody points. */
export default function NewViewDialog({ onClose }: { onClose: () => void }) {
  const t = useText()
  const { language } = useLanguage()
  const addView = useAddView()
  const hasPreview = useDesktopPointer()
  const [shown, show] = useState(viewTypes[0]!)
  return (
    <Dialog open onOpenChange={onClose}>
      <DialogContent aria-describedby={undefined} className="new-view" data-has-preview={hasPreview}>
        <DialogHeader>
          <DialogTitle>{t('New view')}</DialogTitle>
        </DialogHeader>
        <ul>
          {viewTypes.map(type => (
            <li key={type.type}>
              <button
                type="button"
                data-is-shown={hasPreview && type === shown}
                onPointerEnter={() => show(type)}
                onFocus={() => show(type)}
                onClick={() => {
                  onClose()
                  void addView(type)
                }}
              >
                <type.icon size={16} aria-hidden />
                <b>{pickLanguageText(language, ...type.title)}</b>
                <small>{pickLanguageText(language, ...type.description)}</small>
              </button>
            </li>
          ))}
        </ul>
        {hasPreview && <ViewTypePreview type={shown} />}
      </DialogContent>
    </Dialog>
  )
}
