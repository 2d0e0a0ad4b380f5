import { useEffect, useState } from 'react'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { useShellContext } from '#client/ui/frame/ShellContext.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Dialog, DialogClose, DialogContent, DialogFooter, DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'
import { PeopleMultiPicker } from '#client/ui/people/PeopleMultiPicker.tsx'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { WorkspaceSelect } from '#client/ui/people/WorkspaceSelect.tsx'
import { useText } from '#client/vault/access/copy.ts'
import { ShareRow } from '#client/vault/access/ShareRow.tsx'
import { useKeyQuestion } from '#client/vault/access/useKeyQuestion.ts'
import { useOpenVault } from '#client/vault/access/useOpenVault.ts'
import { endIn, sharingEnds, useShareLabels } from '#client/vault/access/useShareLabels.ts'
import { useVaultAnswer } from '#client/vault/access/useVaultAnswer.ts'
import { vaultApi } from '#client/vault/shared/vaultApi.ts'
import { refreshVault } from '#client/vault/shared/vaultItems.ts'
import type { VaultItemRow } from '#client/vault/shared/vaultState.ts'
import { wrapItemKeyFor } from '#client/vault/shared/wrapItemKeyFor.ts'
import { someNames } from '#common/core/text/someNames.ts'
import { type VaultPermission, vaultPermissions, type VaultShare } from '#common/vault/vault.ts'

/** Shows who else can open an item, and lets whoever manages it change that. */
export default function ShareModal({ item, onClose }: { item: VaultItemRow; onClose: () => void }) {
  const t = useText()
  const vault = useOpenVault(onClose)
  const current = vault.items.find(({ id }) => id === item.id) ?? item
  return (
    <Dialog open onOpenChange={isOpen => isOpen || onClose()}>
      <DialogContent className="md:w-[520px]" aria-describedby={undefined}>
        <DialogHeader>
          <DialogTitle className="line-clamp-2 wrap-anywhere">{t('Share “{0}”', current.title)}</DialogTitle>
        </DialogHeader>
        <div className="mt-lg grid gap-lg">
          {current.permission === 'MANAGE' ? (
            <Sharing item={current} />
          ) : (
            <p className="text-muted">{t('Only those who manage this item can share it. Ask {0}.', item.ownerName)}</p>
          )}
        </div>
        <DialogFooter>
          <DialogClose>
            <Button>{t('Done')}</Button>
          </DialogClose>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}

function Sharing({ item }: { item: VaultItemRow }) {
  const t = useText()
  const { answer: shares, error, refresh } = useVaultAnswer(() => vaultApi.listShares(item.id))
  const done = () => refreshVault().catch(() => {}) // the page says so
  return (
    <>
      <AddPerson item={item} shares={shares ?? []} onAdded={done} />
      <ErrorNotice error={error} onRetry={refresh} />
      {!shares && !error && <WaitingRows className="h-touch" />}
      {shares?.length === 0 && <p className="text-muted">{t('Nobody else can open this item.')}</p>}
      {!!shares?.length && (
        <ul aria-label={t('People with access')} className="-my-xs max-h-[40dvh] overflow-y-auto">
          {shares.map(share => (
            <ShareRow key={share.id} itemId={item.id} share={share} onChange={done} />
          ))}
        </ul>
      )}
    </>
  )
}

interface AddPersonProps {
  item: VaultItemRow
  shares: VaultShare[]
  onAdded: () => Promise<void>
}

function AddPerson({ item, shares, onAdded }: AddPersonProps) {
  const t = useText()
  const { levels, ends } = useShareLabels()
  const { user } = useAuth()
  const shell = useShellContext()
  const workspaces = (shell?.workspaces ?? []).filter(({ id }) => !item.workspaceId || id === item.workspaceId)
  const [chosen, setChosen] = useState(item.workspaceId ?? getActiveWorkspaceId())
  const workspace = workspaces.find(({ id }) => id === chosen) ?? workspaces[0]
  const { members, isLoading } = useMemberDirectory(workspace?.id)
  const [role, setRole] = useState<VaultPermission>('VIEW')
  const [end, setEnd] = useState<(typeof sharingEnds)[number]>(0)
  const isStillTheirs = useKeyQuestion()

  const isThere = new Set([user?.email, item.ownerEmail, ...shares.map(({ toUser }) => toUser.email)])
  /** Only colleagues share with each other: no guests or interns, and nobody from a partner. */
  const colleagues = members.filter(({ is_intern, is_interaction_member }) => !is_intern && !is_interaction_member)
  const isColleague = !members.find(({ email }) => email === user?.email)?.is_intern
  const others = isColleague ? colleagues.filter(({ email }) => !isThere.has(email)) : []
  const emails = others.map(({ email }) => email).join(' ')
  const [withVault, setWithVault] = useState<Set<string>>()
  useEffect(() => {
    if (!emails) return
    let isCurrent = true
    vaultApi.getShareableByEmails(emails.split(' ')).then(
      found => isCurrent && setWithVault(new Set(found.flatMap(each => (each.hasVaultProfile ? each.email : [])))),
      () => {}, // everybody is offered, and the server says who has none
    )
    return () => {
      isCurrent = false
    }
  }, [emails])
  const without = withVault ? others.filter(({ email }) => !withVault.has(email)) : []

  const share = (email: string) =>
    attempt(
      async () => {
        const name = others.find(other => other.email === email)?.name ?? email
        const { publicKey } = await vaultApi.getPublicKeyByEmail(email)
        const envelope = await wrapItemKeyFor({ email, publicKey }, item, isStillTheirs(name))
        if (!envelope) return
        await vaultApi.shareItem(item.id, {
          toUserEmail: email,
          role,
          envelope,
          workspaceId: workspace?.id,
          expiresAt: endIn(end),
        })
        await onAdded()
      },
      { failed: t('The item was not shared') },
    )

  return (
    <div className="grid gap-md">
      {workspaces.length > 1 && (
        <FormField label={t('Workspace')}>
          <WorkspaceSelect value={workspace?.id} onValueChange={setChosen} workspaces={workspaces} />
        </FormField>
      )}
      <div className="grid gap-md md:grid-cols-2">
        <FormField label={t('What they can do')}>
          <Select value={role} onValueChange={value => setRole(value as VaultPermission)}>
            <SelectTrigger>
              <SelectValue />
            </SelectTrigger>
            <SelectContent>
              {vaultPermissions.map(level => (
                <SelectItem key={level} value={level}>
                  {levels[level]}
                </SelectItem>
              ))}
            </SelectContent>
          </Select>
        </FormField>
        <FormField label={t('For how long')}>
          <Select value={String(end)} onValueChange={value => setEnd(Number(value) as typeof end)}>
            <SelectTrigger>
              <SelectValue />
            </SelectTrigger>
            <SelectContent>
              {sharingEnds.map(days => (
                <SelectItem key={days} value={String(days)}>
                  {ends(days)}
                </SelectItem>
              ))}
            </SelectContent>
          </Select>
        </FormField>
      </div>
      {!isColleague && (
        <p className="text-muted">{t('Guests and interns can’t share anything of their vault here.')}</p>
      )}
      <div hidden={!isColleague}>
        <PeopleMultiPicker
          selectionMode="single"
          fitTrigger
          members={withVault ? others.filter(({ email }) => withVault.has(email)) : others}
          loading={isLoading}
          ariaLabel={t('Share with')}
          emptyLabel={t('Share with')}
          secondaryLabel={t('Workspace members')}
          onToggle={email => void share(email)}
        />
        {without.length > 0 && (
          <p className="rd-hint">
            {t(
              'Without a vault yet, so that nothing can be shared with them: {0}',
              someNames(
                without.map(({ name, email }) => name || email),
                5,
              ),
            )}
          </p>
        )}
      </div>
    </div>
  )
}
