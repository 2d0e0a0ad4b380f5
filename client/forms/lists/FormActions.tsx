import { useState } from 'react'
import { useNavigate } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useText } from '#client/forms/lists/copy.ts'
import { DeleteFormDialog } from '#client/forms/lists/DeleteFormDialog.tsx'
import { useFormArchive } from '#client/forms/lists/useFormArchive.ts'
import type { ListedForm } from '#client/forms/lists/useForms.ts'
import { RiridaMore } from '#client/ui/icons/RiridaMore.ts'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'

/** What those do with a form who look after it. */
export function FormActions({ form, isStarred, toggleStar }: ListedForm) {
  const t = useText()
  const navigate = useNavigate()
  const [isDeleting, setDeleting] = useState(false)
  const { id, status, is_archived = false } = form
  const open = (page: string) => void navigate(createPageUrl(page, { formId: id }))
  const archive = useFormArchive(form)
  return (
    <>
      <DropdownMenu>
        <DropdownMenuTrigger>
          <RiridaIconButton label={t('Form actions')}>
            <RiridaMore size={16} />
          </RiridaIconButton>
        </DropdownMenuTrigger>
        <DropdownMenuContent align="end">
          <DropdownMenuItem onSelect={() => open('FormBuilder')}>{t('Edit Form')}</DropdownMenuItem>
          <DropdownMenuItem onSelect={() => open('FormsInbox')}>{t('Responses')}</DropdownMenuItem>
          {status === 'PUBLISHED' && !is_archived && (
            <DropdownMenuItem onSelect={() => open('FormSubmission')}>{t('Fill Form')}</DropdownMenuItem>
          )}
          <DropdownMenuItem onSelect={toggleStar}>
            {isStarred ? t('Remove from favorites') : t('Add to favorites')}
          </DropdownMenuItem>
          <DropdownMenuItem onSelect={() => void archive()}>
            {is_archived ? t('Bring form back') : t('Archive form')}
          </DropdownMenuItem>
          <DropdownMenuSeparator />
          <DropdownMenuItem tone="danger" onSelect={() => setDeleting(true)}>
            {t('Delete')}
          </DropdownMenuItem>
        </DropdownMenuContent>
      </DropdownMenu>
      {isDeleting && <DeleteFormDialog form={form} onClose={() => setDeleting(false)} />}
    </>
  )
}
