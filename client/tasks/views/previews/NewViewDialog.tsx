import '#client/tasks/views/previews/previews.css'
import { useState } from 'react'
import { useActiveWorkspaceId } from '#client/core/session/useActiveWorkspaceId.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/tasks/views/previews/copy.ts'
import { ViewTypePreview } from '#client/tasks/views/previews/ViewTypePreview.tsx'
import { useAddView } from '#client/tasks/views/saved/useAddView.ts'
import { viewTypes } from '#client/tasks/views/saved/viewTypes.ts'
import { usePlaces } from '#client/ui/destination/usePlaces.ts'
import { Dialog, DialogContent, DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { useDesktopPointer } from '#client/ui/viewport/useDesktopPointer.ts'
import { pickLanguageText } from '#common/core/text/language.ts'
import { compareHierarchyOrder } from '#common/spaces/hierarchyOrder.ts'

/** Offers a new view of each type, and shows beside them what the one looks like to which somebody points. */
export default function NewViewDialog({ onClose }: { onClose: () => void }) {
  const t = useText()
  const { language } = useLanguage()
  const addView = useAddView()
  const hasPreview = useDesktopPointer()
  const [shown, show] = useState(viewTypes[0]!)
  const workspaceId = useActiveWorkspaceId()
  const spaces = usePlaces()
    .spaces.filter(space => !space.is_archived && space.workspace_id === workspaceId) // partners keep the views of theirs
    .toSorted(compareHierarchyOrder)
  const [chosen, choose] = useState<string>()
  const spaceId = chosen ?? spaces[0]?.id
  return (
    <Dialog open onOpenChange={onClose}>
      <DialogContent aria-describedby={undefined} className="new-view" data-has-preview={hasPreview}>
        <DialogHeader>
          <DialogTitle>{t('New view')}</DialogTitle>
          {spaces.length > 1 && (
            <Select value={spaceId} onValueChange={choose}>
              <SelectTrigger aria-label={t('Whose tasks it shows')} className="mt-sm md:w-[300px]">
                <SelectValue />
              </SelectTrigger>
              <SelectContent>
                {spaces.map(({ id, name }) => (
                  <SelectItem key={id} value={id}>
                    <bdi>{t('Tasks of {0}', name)}</bdi>
                  </SelectItem>
                ))}
              </SelectContent>
            </Select>
          )}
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
                  void addView(type, spaceId)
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
