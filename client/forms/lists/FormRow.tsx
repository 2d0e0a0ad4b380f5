import { Link, useNavigate } from 'react-router'
import { entities } from '#client/core/data/entities.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { hasPage } from '#client/core/navigation/pageRegistry.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useText } from '#client/forms/lists/copy.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaForms } from '#client/ui/icons/RiridaForms.ts'
import { RiridaMore } from '#client/ui/icons/RiridaMore.ts'
import { Badge } from '#client/ui/kit/Badge.tsx'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import { TableCell, TableRow } from '#client/ui/table/Table.tsx'
import { usePhoneLayout } from '#client/ui/viewport/usePhoneLayout.ts'
import type { RecordOf } from '#common/core/records.ts'

interface FormRowProps {
  form: RecordOf<'Form'>
  /** The person looks after it. Others fill it in. */
  isManager: boolean
}

export function FormRow({ form, isManager }: FormRowProps) {
  const t = useText()
  const { formatDate } = useDates()
  const isPhone = usePhoneLayout()
  const { id, name, status, is_archived } = form
  const state = is_archived ? t('Archived') : status === 'PUBLISHED' ? t('Published') : t('Draft')
  return (
    <TableRow>
      {/* A long name is cut, rather than the table scrolled. */}
      <TableCell className="w-full max-w-0">
        <Link
          to={createPageUrl(isManager ? 'FormBuilder' : 'FormSubmission', { formId: id })}
          className="flex min-w-0 items-center gap-sm py-xs"
        >
          <RiridaForms size={20} aria-hidden className="shrink-0" />
          <bdi title={name} className="truncate font-medium">
            {name}
          </bdi>
        </Link>
      </TableCell>
      {!isPhone && (
        <TableCell className="whitespace-nowrap text-muted">
          {formatDate(form.updated_date, { dateStyle: 'medium', timeStyle: 'short' })}
        </TableCell>
      )}
      <TableCell>
        <Badge variant="outline">{state}</Badge>
      </TableCell>
      <TableCell>{isManager && <FormActions form={form} />}</TableCell>
    </TableRow>
  )
}

function FormActions({ form: { id, name, status, is_archived = false } }: Pick<FormRowProps, 'form'>) {
  const t = useText()
  const navigate = useNavigate()
  const { confirm } = useAppDialogs()
  const open = (page: string) => void navigate(createPageUrl(page, { formId: id }))
  const archive = () =>
    attempt(() => entities.Form.update(id, { is_archived: !is_archived }), { failed: t('Failed to save form') })
  async function remove() {
    const isSure = await confirm({
      tone: 'danger',
      title: t('Delete form'),
      emphasis: name,
      description: t('Nobody can fill it in any more.'),
      confirmLabel: t('Delete'),
      cancelLabel: t('Cancel'),
    })
    if (isSure)
      await attempt(() => entities.Form.delete(id), { done: t('Form deleted'), failed: t('Could not delete form') })
  }
  return (
    <DropdownMenu>
      <DropdownMenuTrigger>
        <RiridaIconButton label={t('Form actions')}>
          <RiridaMore size={16} />
        </RiridaIconButton>
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end">
        <DropdownMenuItem onSelect={() => open('FormBuilder')}>{t('Edit')}</DropdownMenuItem>
        {hasPage('FormsInbox') && (
          <DropdownMenuItem onSelect={() => open('FormsInbox')}>{t('Responses')}</DropdownMenuItem>
        )}
        {status === 'PUBLISHED' && !is_archived && (
          <DropdownMenuItem onSelect={() => open('FormSubmission')}>{t('Fill in')}</DropdownMenuItem>
        )}
        <DropdownMenuItem onSelect={() => void archive()}>
          {is_archived ? t('Bring form back') : t('Archive form')}
        </DropdownMenuItem>
        <DropdownMenuSeparator />
        <DropdownMenuItem tone="danger" onSelect={() => void remove()}>
          {t('Delete')}
        </DropdownMenuItem>
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
