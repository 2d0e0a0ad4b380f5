import { FieldTypeIcon } from '#client/ui/fields/FieldTypeIcon.tsx'
import { RiridaEyeOff } from '#client/ui/icons/RiridaEyeOff.ts'
import { kindWithIcon } from '#client/vault/items/fields/vaultFieldKinds.ts'

export const VaultFieldTypeIcon = ({ type, size = 14 }: { type: string; size?: number }) =>
  type === 'secret' ? <RiridaEyeOff size={size} /> : <FieldTypeIcon type={kindWithIcon(type)} size={size} />
