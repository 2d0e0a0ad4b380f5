import { useState } from 'react'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { ColorSwatch } from '#client/ui/pickers/ColorSwatch.tsx'
import { useText } from '#client/vault/access/copy.ts'
import { useOpenVault } from '#client/vault/access/useOpenVault.ts'
import { saveVaultFolder } from '#client/vault/shared/vaultItems.ts'
import { type VaultFolder, vaultFolderColors } from '#common/vault/vault.ts'

/** Makes a folder, or changes its name and colour. */
export default function FolderManagerModal({ folder, onClose }: { folder?: VaultFolder; onClose: () => void }) {
  const t = useText()
  useOpenVault(onClose)
  const [name, setName] = useState(folder?.name ?? '')
  const [color, setColor] = useState(folder?.color ?? vaultFolderColors[0])
  return (
    <FormDialog
      title={folder ? t('Edit Folder') : t('Create Folder')}
      description={t('Organize vault items by folder.')}
      saveLabel={folder ? t('Save') : t('Create')}
      canSave={!!name.trim()}
      save={() => saveVaultFolder({ id: folder?.id, name, color })}
      onClose={onClose}
    >
      <FormField label={t('Folder name')}>
        <Input value={name} maxLength={200} autoComplete="off" onChange={event => setName(event.target.value)} />
      </FormField>
      <fieldset>
        <legend className="rd-label">{t('Color')}</legend>
        <div className="flex gap-sm">
          {vaultFolderColors.map(each => (
            <ColorSwatch key={each} color={each} isChosen={each === color} onChoose={() => setColor(each)} />
          ))}
        </div>
      </fieldset>
    </FormDialog>
  )
}
