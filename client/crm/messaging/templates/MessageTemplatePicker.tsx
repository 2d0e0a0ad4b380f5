/*
 * Offers stored templates in a menu and hands the chosen one to the caller with its variables
 * filled in. Opening the menu starts the read, typing narrows it, and choosing an entry passes its
 * current content to onChoose. Nothing is sent or saved here; what happens to the text is up to
 * the caller. A failed read shows its error with an entry to try again, and those who may manage
 * campaigns also get a link to the template screen.
 */
import '#client/crm/messaging/templates/templates.css'
import { useDeferredValue, useState } from 'react'
import { Link } from 'react-router'
import { useRecords } from '#client/core/data/useRecords.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useCrmGate } from '#client/crm/foundation/shared/useCrmGate.ts'
import { useText } from '#client/crm/messaging/templates/copy.ts'
import { usePurposeLabel } from '#client/crm/messaging/templates/usePurposeLabel.ts'
import { useShellContext } from '#client/ui/frame/ShellContext.ts'
import { RiridaTemplates } from '#client/ui/icons/RiridaTemplates.ts'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { RiridaSearchInput } from '#client/ui/kit/RiridaSearchInput.tsx'
import { fillVariables, templateDirection } from '#common/crm/messaging/templates/messageTemplateVariables.ts'
import type { MessageTemplateContent } from '#common/crm/messaging/templates/records.ts'

interface MessageTemplatePickerProps {
  /** Who gets the message, and what it is about, as far as that is known. */
  customer?: string | null
  record?: string | null
  /**
   * Gets a copy of the current content in which the body is already filled; the stored template
   * keeps its variables.
   */
  onChoose: (content: MessageTemplateContent) => void
}

/** The templates of the workspace, wherever somebody writes to a customer. What is known already stands in them. */
export function MessageTemplatePicker({ customer, record, onChoose }: MessageTemplatePickerProps) {
  const t = useText()
  const { user } = useAuth()
  const workspace = useShellContext()?.workspace?.name
  const purposeLabel = usePurposeLabel()
  // Undefined while there is no access to read from, so the link to the template screen stays
  // hidden until the capability is known.
  const mayManage = useCrmGate().access?.capabilities.campaign
  const [isOpen, setIsOpen] = useState(false)
  const [typed, setTyped] = useState('')
  // Trimmed, so that spaces alone do not count as a search, and deferred, so that the field can
  // show a letter before the list follows.
  const text = useDeferredValue(typed.trim())
  // An empty text spreads to nothing, so the query then has no text key at all. The menu has no
  // way to load more, which makes 100 the most it offers; others are reached by searching.
  const search = { query: { archived: false }, ...(text && { text }), sort: 'name', limit: 100 } as const
  // Null stands in for the search while the menu is closed, so a page with this button on it asks
  // for templates only once somebody opens it.
  const { records, isLoading, error, reload } = useRecords('CrmMessageTemplate', isOpen ? search : null)
  // The keys are the variable names that fillVariables looks for in the body, so they must stay
  // the same as the names used there. A value may be null or undefined when it is not known.
  const values = {
    'customer.name': customer,
    'workspace.name': workspace,
    'agent.name': user?.full_name,
    'record.title': record,
  }
  // The search field depends on what is typed as well as on the records. With the records alone, a
  // search that finds nothing would take the field away and leave no way to change the words.
  return (
    <DropdownMenu open={isOpen} onOpenChange={setIsOpen}>
      <DropdownMenuTrigger>
        <RiridaIconButton label={t('Message templates')}>
          <RiridaTemplates size={18} />
        </RiridaIconButton>
      </DropdownMenuTrigger>
      <DropdownMenuContent className="message-template-menu">
        {(records.length > 0 || !!typed) && (
          <RiridaSearchInput
            aria-label={t('Search templates')}
            placeholder={t('Search templates')}
            value={typed}
            onChange={event => setTyped(event.target.value)}
            // The menu would take letters for the beginning of one of its entries.
            onKeyDown={event => event.key.length === 1 && event.stopPropagation()}
          />
        )}
        {records.map(
          ({ id, name, version, current }) =>
            current && (
              <DropdownMenuItem
                key={id}
                onSelect={() => onChoose({ ...current, body: fillVariables(current.body, values) })}
              >
                <span>
                  <bdi>{name}</bdi>
                  <small>
                    {t('Version {0}', version)} · {purposeLabel(current.purpose)}
                  </small>
                </span>
                <span dir={templateDirection(current.body) ?? 'auto'}>{current.body}</span>
              </DropdownMenuItem>
            ),
        )}
        {!records.length && (
          <p className="p-sm text-muted">
            {error
              ? localizeUiError(error)
              : isLoading
                ? t('Loading…')
                : text
                  ? t('No template has these words.')
                  : t('There are no templates yet.')}
          </p>
        )}
        {!!error && (
          <DropdownMenuItem
            onSelect={event => {
              // Choosing an entry normally closes the menu. That would set isOpen to false and the
              // search to null, and the result of the retry would not be seen.
              event.preventDefault()
              reload()
            }}
          >
            {t('Try again')}
          </DropdownMenuItem>
        )}
        {mayManage && (
          <>
            <DropdownMenuSeparator />
            <DropdownMenuItem asChild>
              <Link to={createPageUrl('CRM', { section: 'templates' })}>{t('Look after templates')}</Link>
            </DropdownMenuItem>
          </>
        )}
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
