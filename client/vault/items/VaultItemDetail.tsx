/*
 * Shows a single vault item in a pane: its actions, its name and place, its fields, its tags and
 * with whom it is shared. What it displays comes from the `item` it is given. The request to
 * vaultApi.getItem, sent when another id appears, only lets the server know of the opening: its
 * answer is dropped and its failure ignored, so the pane works without it. Actions go through
 * useVaultPage, which throws outside the open vault. Permission, status and readability together
 * decide which actions and contents appear.
 */
import { useEffect } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { Slot } from '#client/ui/frame/Slot.tsx'
import { RiridaClose } from '#client/ui/icons/RiridaClose.ts'
import { RiridaPencil } from '#client/ui/icons/RiridaPencil.ts'
import { RiridaShare } from '#client/ui/icons/RiridaShare.ts'
import { RiridaStar } from '#client/ui/icons/RiridaStar.ts'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { openVaultSharing } from '#client/vault/access/openVaultSharing.ts'
import { useText } from '#client/vault/items/copy.ts'
import { customFieldsOf } from '#client/vault/items/itemForm.ts'
import { useVaultPage } from '#client/vault/items/VaultContext.ts'
import { QuickCopyButton } from '#client/vault/items/VaultCopyButton.tsx'
import { VaultCustomFieldRow, VaultFieldRow } from '#client/vault/items/VaultFieldRow.tsx'
import {
  detailsOfType,
  detailText,
  isLeftToRight,
  isLongField,
  isSecretField,
  vaultFieldLabels,
} from '#client/vault/items/vaultFields.ts'
import { VaultItemMenu } from '#client/vault/items/VaultItemMenu.tsx'
import { typeLooks, VaultMark } from '#client/vault/items/VaultMark.tsx'
import { vaultApi } from '#client/vault/shared/vaultApi.ts'
import type { VaultItemRow } from '#client/vault/shared/vaultState.ts'

/** Long enough, and of all sorts of characters. */
const isStrong = (password: string) =>
  password.length >= 16 && [/\p{Lu}/u, /\p{Ll}/u, /\d/, /[^\p{L}\d]/u].every(sort => sort.test(password))

/**
 * Stands outside the component so that useRecords gets the same object at each rendering.
 */
const everyWorkspace = { sort: 'name' } as const

/** All that an item says, beside the list. */
export function VaultItemDetail({ item, onClose }: { item: VaultItemRow; onClose: () => void }) {
  const t = useText()
  const page = useVaultPage()
  // Needed only for the name of the workspace under the title.
  const { records: workspaces } = useRecords('Workspace', everyWorkspace)
  const { id, type, payload, scope, workspaceId, tags, isUnreadable, status } = item
  // All three have to hold. Somebody with "VIEW" may not edit, an unreadable item has no contents
  // to start from, and one in the trash has to be restored first. Sharing asks for "MANAGE" on top
  // of this.
  const mayEdit = item.permission !== 'VIEW' && !isUnreadable && status === 'ACTIVE'

  // The person's security history says when which device has opened something.
  useEffect(() => void vaultApi.getItem(id).catch(() => {}), [id])

  // This and the next line run for unreadable items too, although their results are used only for
  // readable ones. So customFieldsOf and detailText have to cope with the payload of such an item.
  const added = customFieldsOf(payload)
  // One added field is enough to say something, even if it is still empty, because it gets a row.
  // The fields of the type count only when they have a text.
  const saysNothing = !added.length && !detailsOfType[type].some(field => detailText(item, field))

  // A personal item shows the name of its type here, a company item the vault it lies in.
  const where = () => {
    if (scope !== 'COMPANY') return t(typeLooks[type].label)
    const workspace = workspaces.find(each => each.id === workspaceId)
    // The workspace may not be in the list, for example while the records are loading. The general
    // words then stand in for its name.
    return workspace ? t('Company vault of {0}', workspace.name) : t('Company vault')
  }
  // "Restore" asks for the permission alone and not for mayEdit, which is false for whatever lies
  // in the trash. An unreadable item shows a notice in place of its fields, but keeps its menu,
  // tags and sharing details.
  return (
    <>
      <header className="vault-pane-head">
        <RiridaIconButton
          label={t(item.favorite ? 'Remove favorite' : 'Favorite')}
          aria-pressed={item.favorite}
          onClick={() => void page.toggleFavorite(item)}
        >
          <RiridaStar size={16} data-on={item.favorite || undefined} />
        </RiridaIconButton>
        {mayEdit && item.permission === 'MANAGE' && (
          <RiridaIconButton label={t('Share')} onClick={() => openVaultSharing({ item })}>
            <RiridaShare size={16} />
          </RiridaIconButton>
        )}
        {mayEdit && (
          <RiridaIconButton label={t('Edit')} onClick={() => page.edit(item)}>
            <RiridaPencil size={16} />
          </RiridaIconButton>
        )}
        <VaultItemMenu item={item} />
        <RiridaIconButton label={t('Close')} onClick={onClose}>
          <RiridaClose size={16} />
        </RiridaIconButton>
      </header>
      <div className="vault-pane-body">
        <div className="vault-name">
          <VaultMark item={item} isLarge />
          <div>
            <h2>
              <bdi>{item.title}</bdi>
            </h2>
            <p>{where()}</p>
          </div>
        </div>
        {status === 'TRASHED' && (
          <Notice
            tone="neutral"
            action={
              item.permission !== 'VIEW' && (
                <Button type="button" variant="link" onClick={() => void page.restore(item)}>
                  {t('Restore')}
                </Button>
              )
            }
          >
            {t('This lies in the trash.')}
          </Notice>
        )}
        {isUnreadable ? (
          <Notice>
            {t('This item can not be read with your key. It stays here: whoever shares it with you can share it anew.')}
          </Notice>
        ) : (
          <>
            <QuickCopyButton item={item} isMain />
            {status === 'ACTIVE' && <Slot name="VaultItemTools" with={{ item }} />}
            {saysNothing && <p className="text-muted">{t('It has only a title so far.')}</p>}
            <dl className="vault-fields-list">
              {detailsOfType[type].map(field => {
                // A field of the type without a text gets no row, whereas an added one is listed
                // and says "Empty". The mark for a strong password needs 16 characters with a
                // capital, a small letter, a digit and some other character: "quiet harbour lamp
                // seven" has 24 but no capital or digit, so it goes without.
                const value = detailText(item, field)
                return !value ? null : (
                  <VaultFieldRow
                    key={field}
                    label={t(vaultFieldLabels[field])}
                    value={value}
                    isSecret={isSecretField(field)}
                    isLong={isLongField(field)}
                    isLeftToRight={isLeftToRight(field)}
                    isWebsite={field === 'website'}
                    isStrong={field === 'password' && isStrong(value)}
                  />
                )
              })}
              {added.map((field, at) => (
                <VaultCustomFieldRow key={at} field={field} />
              ))}
            </dl>
          </>
        )}
        {tags.length > 0 && (
          <div className="flex flex-wrap gap-xs">
            {tags.map(tag => (
              <Badge key={tag} variant="secondary">
                <bdi>{tag}</bdi>
              </Badge>
            ))}
          </div>
        )}
        {item.sharedWithMe && <p className="text-muted">{t('{0} shares it with you.', item.ownerName)}</p>}
        {item.shareCount > 0 && item.permission === 'MANAGE' && (
          <Button type="button" variant="ghost" className="self-start" onClick={() => openVaultSharing({ item })}>
            {item.shareCount === 1 ? t('Shared with one person') : t('Shared with {0} people', item.shareCount)}
          </Button>
        )}
      </div>
    </>
  )
}
