import { useText } from '#client/tasks/fields/copy.ts'
import CustomFieldManager from '#client/tasks/fields/CustomFieldManager.tsx'
import type { ManagedPlace } from '#client/tasks/shared/openCustomFieldManager.ts'
import { Dialog, DialogContent, DialogDescription, DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'

interface CustomFieldManagerModalProps extends ManagedPlace {
  onClose: () => void
}

/** Whoever comes to add a field begins with its name. */
function startInForm(event: Event) {
  const name = (event.currentTarget as HTMLElement).querySelector<HTMLElement>('.field-form input')
  if (name) event.preventDefault()
  name?.focus()
}

/** The custom fields of a place, over the page. */
export default function CustomFieldManagerModal({ onClose, ...place }: CustomFieldManagerModalProps) {
  const t = useText()
  return (
    <Dialog open onOpenChange={isOpen => isOpen || onClose()}>
      <DialogContent
        className="field-manager-dialog"
        onOpenAutoFocus={startInForm}
        // Escape ends the form of a field first.
        onEscapeKeyDown={event =>
          document.activeElement?.matches('.field-form :is(input, textarea)') && event.preventDefault()
        }
      >
        <DialogHeader>
          <DialogTitle>{t('Custom fields')}</DialogTitle>
          <DialogDescription>
            <bdi>{place.name}</bdi>
          </DialogDescription>
        </DialogHeader>
        <CustomFieldManager place={place} />
      </DialogContent>
    </Dialog>
  )
}
