import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { RiridaLock } from '#client/ui/icons/RiridaLock.ts'
import { WidgetRow } from '#client/ui/widgets/WidgetRow.tsx'
import { useText } from '#client/vault/door/copy.ts'
import { useVault } from '#client/vault/shared/useVault.ts'

/** The way to the vault, and whether it stands open in this browser. */
export default function VaultWidget() {
  const t = useText()
  const isOpen = !!useVault().session
  return (
    <WidgetRow
      to={createPageUrl('Vault')}
      mark={<RiridaLock size={16} />}
      title={isOpen ? t('Your vault is open') : t('Your vault is locked')}
    />
  )
}
