import type { RiridaIcon } from '#client/ui/icons/drawing/createIconComponent.tsx'
import { ICON_ALIASES } from '#client/ui/icons/registry/iconAliases.ts'

const files = import.meta.glob<Record<string, RiridaIcon>>('../Ririda*.ts', { eager: true })

/** Every icon under its name: `RiridaFolderOpen`. */
export const NAMED_ICONS: Readonly<Record<string, RiridaIcon>> = Object.assign({}, ...Object.values(files))

/** "folderOpen" is drawn by `RiridaFolderOpen`. */
export const productIconName = (key: string) => `Ririda${key[0]!.toUpperCase()}${key.slice(1)}`

/** Every icon under each name that a record may hold. */
export const ICON_COMPONENTS: ReadonlyMap<string, RiridaIcon> = new Map([
  ...Object.entries(NAMED_ICONS),
  ...Object.entries(ICON_ALIASES).flatMap(([key, names]) =>
    names.split(' ').map(name => [name, NAMED_ICONS[productIconName(key)]!] as const),
  ),
])

export const findIcon = (name: string) => ICON_COMPONENTS.get(name)
