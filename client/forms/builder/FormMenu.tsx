import { Link } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useText } from '#client/forms/builder/copy.ts'
import { copyPublicLink, hasPublicPage } from '#client/forms/builder/publicFormUrl.ts'
import { useFormArchive } from '#client/forms/lists/useFormArchive.ts'
import { RiridaArchive } from '#client/ui/icons/RiridaArchive.ts'
import { RiridaArchiveRestore } from '#client/ui/icons/RiridaArchiveRestore.ts'
import { RiridaInbox } from '#client/ui/icons/RiridaInbox.ts'
import { RiridaLink } from '#client/ui/icons/RiridaLink.ts'
import { RiridaMore } from '#client/ui/icons/RiridaMore.ts'
import { RiridaSave } from '#client/ui/icons/RiridaSave.ts'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import type { RecordOf } from '#common/core/records.ts'

interface FormMenuProps {
  /** Missing as long as a new one is not saved. */
  form?: RecordOf<'Form'>
  /** Where there is no room for a button. */
  save?: () => void
}

/** What else can be done with a form. */
export function FormMenu({ form, save }: FormMenuProps) {
  const t = useText()
  if (!form && !save) return null
  return (
    <DropdownMenu>
      <DropdownMenuTrigger>
        <RiridaIconButton label={t('More')}>
          <RiridaMore size={16} />
        </RiridaIconButton>
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end">
        {save && (
          <DropdownMenuItem onSelect={save}>
            <RiridaSave aria-hidden /> {t('Save Draft')}
          </DropdownMenuItem>
        )}
        {form && <StoredFormItems form={form} />}
      </DropdownMenuContent>
    </DropdownMenu>
  )
}

function StoredFormItems({ form }: { form: RecordOf<'Form'> }) {
  const t = useText()
  const { id, is_public, is_archived } = form
  const archive = useFormArchive(form)
  return (
    <>
      <DropdownMenuItem asChild>
        <Link to={createPageUrl('FormsInbox', { formId: id })}>
          <RiridaInbox aria-hidden /> {t('Responses')}
        </Link>
      </DropdownMenuItem>
      {is_public && hasPublicPage() && (
        <DropdownMenuItem onSelect={() => void copyPublicLink(id, t('Public link copied'))}>
          <RiridaLink aria-hidden /> {t('Copy public link')}
        </DropdownMenuItem>
      )}
      <DropdownMenuItem onSelect={() => void archive()}>
        {is_archived ? <RiridaArchiveRestore aria-hidden /> : <RiridaArchive aria-hidden />}
        {is_archived ? t('Bring form back') : t('Archive form')}
      </DropdownMenuItem>
    </>
  )
}
