import { useMinute } from '#client/core/text/clock.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuLabel,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { ChevronDownGlyph } from '#client/ui/kit/glyphs.tsx'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import { PersonAvatar } from '#client/ui/people/PersonAvatar.tsx'
import { useText } from '#client/vault/access/copy.ts'
import { endIn, sharingEnds, useShareLabels } from '#client/vault/access/useShareLabels.ts'
import { vaultApi } from '#client/vault/shared/vaultApi.ts'
import { type VaultPermission, vaultPermissions, type VaultShare } from '#common/vault/vault.ts'

interface ShareRowProps {
  itemId: string
  share: VaultShare
  onChange: () => Promise<void>
}

/** Somebody who can open an item, and the menu of what they can do there. */
export function ShareRow({ itemId, share, onChange }: ShareRowProps) {
  const t = useText()
  const { formatDate } = useDates()
  const { levels, ends } = useShareLabels()
  const { confirm } = useAppDialogs()
  const { id, toUser, role, expiresAt } = share
  const name = toUser.full_name || toUser.email
  const minute = useMinute()
  const isOver = !!expiresAt && Date.parse(expiresAt) <= minute * 60_000

  const change = (what: { role?: VaultPermission; expiresAt?: string | null }) =>
    attempt(() => vaultApi.updateShare(itemId, id, what).then(onChange), { failed: t('Access not changed') })
  async function revoke() {
    const isSure = await confirm({
      tone: 'danger',
      title: t('Remove the access of {0}?', name),
      description: t(
        'They may have kept what is in this item. If that is a password, choose a new one afterwards, where it is used and here.',
      ),
      confirmLabel: t('Remove access'),
      cancelLabel: t('Cancel'),
    })
    if (!isSure) return
    await attempt(() => vaultApi.revokeShare(itemId, id).then(onChange), { failed: t('Access not changed') })
  }

  return (
    <li className="flex min-h-touch items-center gap-sm">
      <PersonAvatar profile={toUser} size={28} />
      <div className="min-w-0 flex-1">
        <bdi className="block truncate">{name}</bdi>
        <p className="truncate type-caption text-muted">
          {isOver ? t('Access has ended') : expiresAt ? t('Until {0}', formatDate(expiresAt)) : toUser.email}
        </p>
      </div>
      <DropdownMenu>
        <DropdownMenuTrigger>
          <Button variant="ghost" aria-label={t('{0} access: {1}', name, levels[role])}>
            {levels[role]}
            <ChevronDownGlyph />
          </Button>
        </DropdownMenuTrigger>
        <DropdownMenuContent align="end">
          <DropdownMenuRadioGroup value={role} onValueChange={role => void change({ role: role as VaultPermission })}>
            {vaultPermissions.map(level => (
              <DropdownMenuRadioItem key={level} value={level}>
                {levels[level]}
              </DropdownMenuRadioItem>
            ))}
          </DropdownMenuRadioGroup>
          <DropdownMenuSeparator />
          <DropdownMenuLabel>{t('For how long')}</DropdownMenuLabel>
          {sharingEnds.map(days => (
            <DropdownMenuItem key={days} onSelect={() => void change({ expiresAt: endIn(days) })}>
              {ends(days)}
            </DropdownMenuItem>
          ))}
          <DropdownMenuSeparator />
          <DropdownMenuItem tone="danger" onSelect={() => void revoke()}>
            {t('Remove access')}
          </DropdownMenuItem>
        </DropdownMenuContent>
      </DropdownMenu>
    </li>
  )
}
