import { useState, useSyncExternalStore } from 'react'
import { createLongAnswer } from '#client/console/shared/createLongAnswer.ts'
import { useConsoleAnswer } from '#client/console/shared/useConsoleAnswer.ts'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useText } from '#client/crm/inquiries/copy.ts'
import { inquiries } from '#client/crm/inquiries/data.ts'
import { InquiryText } from '#client/crm/inquiries/InquiryText.tsx'
import { CommandGroup, CommandItem } from '#client/ui/command/Command.tsx'
import { FoundSelect } from '#client/ui/command/FoundSelect.tsx'
import { toast } from '#client/ui/feedback/toast.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'
import { useReview } from '#client/ui/requests/useReview.ts'

interface Workspace {
  id: string
  name: string
}

/** Gives an inquiry to somebody who manages the CRM of a workspace, or takes it back from them. */
export function InquiryAssignmentForm({ id, onClose }: { id: string; onClose: () => void }) {
  const t = useText()
  const { instant } = useCrmFormatters()
  const request = useRequest('INQUIRY_ROUTE', id)
  const { answer: inquiry, error, reload } = useConsoleAnswer(() => inquiries.getOriginalInquiry({ inquiry_id: id }))
  const [chosen, setChosen] = useState<Workspace>()
  const [person, setPerson] = useState('')

  const route = inquiry?.route
  const workspace = route ? { id: route.workspaceId, name: route.workspaceName } : chosen
  const user_id = person || (route?.recipient?.id ?? '')
  // Another operator may change it meanwhile.
  const [isReviewed, setIsReviewed] = useReview(inquiry?.revision, workspace?.id, user_id)

  return (
    <FormDialog
      title={t('Original platform inquiry')}
      saveLabel={t('Assign original inquiry')}
      className="md:w-[560px]"
      canSave={isReviewed && !!workspace && !!person && person !== route?.recipient?.id && !route?.isUsed}
      request={request}
      save={async () => {
        const { name, revision } = inquiry!
        const to = { inquiry_id: id, revision, workspace_id: workspace!.id, user_id }
        await request.send(inquiries.assignInquiry, to, name)
        toast({ title: t('Inquiry passed on'), description: `${name} · ${workspace!.name}` })
      }}
      otherAction={
        route && !route.isUsed
          ? {
              label: t('Revoke original assignment'),
              disabled: !isReviewed,
              does: async () => {
                await request.send(
                  inquiries.revokeInquiry,
                  { inquiry_id: id, revision: inquiry!.revision },
                  inquiry!.name,
                )
                setPerson('')
                return false // now somebody else can have it
              },
            }
          : undefined
      }
      onClose={onClose}
      closeLabel={route ? t('Close') : undefined} // the other one takes the assignment back
    >
      <ErrorNotice error={error} onRetry={reload} />
      {!inquiry && !error && <WaitingRows className="h-row" count={4} />}
      {inquiry && <InquiryText inquiry={inquiry} received={instant(inquiry.receivedAt)} />}
      {route && (
        <p>
          <span className="rd-label">{t('Current original workspace assignment')}</span>
          <bdi>{route.workspaceName || t('A workspace that is gone')}</bdi>
          {route.recipient && (
            <>
              {' · '}
              <bdi>{route.recipient.name || route.recipient.email}</bdi>
            </>
          )}
        </p>
      )}
      {route?.isUsed && <Notice>{t('It became a lead or ticket there, and can no longer be taken back.')}</Notice>}
      {inquiry && !route && (
        <WorkspaceField
          value={workspace}
          onChange={next => {
            setChosen(next)
            setPerson('')
          }}
        />
      )}
      {workspace && !route?.isUsed && (
        <>
          <RecipientField key={workspace.id} workspace={workspace} value={user_id} onChange={setPerson} />
          <Checkbox checked={isReviewed} onCheckedChange={setIsReviewed}>
            {t('I reviewed this original inquiry, workspace, and internal recipient.')}
          </Checkbox>
        </>
      )}
    </FormDialog>
  )
}

function WorkspaceField({ value, onChange }: { value?: Workspace; onChange: (workspace: Workspace) => void }) {
  const t = useText()
  const [isOpen, setIsOpen] = useState(false)
  const [list] = useState(() => createLongAnswer(inquiries.getInquiryWorkspaces))
  const found = useSyncExternalStore(list.subscribe, list.getSnapshot)
  return (
    <FoundSelect
      label={t('Original workspace destination')}
      chosen={value?.name}
      placeholder={t('Choose an existing workspace')}
      words={{ search: t('Search workspaces'), none: t('No workspace has this name.') }}
      typed={{ text: found.text, onChange: text => list.search(text) }}
      from={{ ...found, hasMore: !!found.next, loadMore: list.loadMore, reload: list.reload }}
      isOpen={isOpen}
      onOpenChange={setIsOpen}
    >
      <CommandGroup>
        {found.rows.map(workspace => (
          <CommandItem
            key={workspace.id}
            value={workspace.id}
            onSelect={() => {
              setIsOpen(false)
              onChange(workspace)
            }}
          >
            <bdi className="truncate">{workspace.name}</bdi>
          </CommandItem>
        ))}
      </CommandGroup>
    </FoundSelect>
  )
}

interface RecipientFieldProps {
  workspace: Workspace
  value: string
  onChange: (id: string) => void
}

function RecipientField({ workspace, value, onChange }: RecipientFieldProps) {
  const t = useText()
  const { answer, error, reload } = useConsoleAnswer(() =>
    inquiries.getInquiryRecipients({ workspace_id: workspace.id }),
  )
  if (error) return <ErrorNotice error={error} onRetry={reload} />
  if (answer && !answer.length) return <Notice>{t('Nobody there manages the CRM.')}</Notice>
  const isLeft = !!answer && !!value && !answer.some(({ id }) => id === value)
  return (
    <>
      {isLeft && <Notice>{t('Whoever has it no longer manages the CRM there. Choose somebody else.')}</Notice>}
      <ChoiceField
        label={t('Original internal CRM manager')}
        placeholder={answer ? t('Choose a current manager') : '…'}
        value={isLeft ? '' : value}
        onChange={onChange}
        options={(answer ?? []).map(({ id, email, name }) => [id, name ? `${name} · ${email}` : email] as const)}
      />
    </>
  )
}
