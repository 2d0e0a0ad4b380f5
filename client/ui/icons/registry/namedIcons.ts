/*
 * Builds the two tables that turn a name into an icon component: one by product name, and one that
 * adds the aliases.
 */
import type { RiridaIcon } from '#client/ui/icons/drawing/createIconComponent.tsx'
import { drawStatusIcon } from '#client/ui/icons/drawing/drawStatusIcon.ts'
import { ICON_ALIASES } from '#client/ui/icons/registry/iconAliases.ts'
import { productIconName, statusIconKey } from '#client/ui/icons/registry/iconNames.ts'
import { MINIMAL_STATUS_DRAWINGS } from '#client/ui/icons/registry/miniatures.ts'

/**
 * `eager` gives loaded modules instead of functions that load them, so their exports can be merged
 * at once below.
 */
const files = import.meta.glob<Record<string, RiridaIcon>>('../Ririda*.ts', { eager: true })

const miniatures = Object.entries(MINIMAL_STATUS_DRAWINGS).map(([key, sign]) => {
  const name = statusIconKey(key)
  // The point 12 stays where it is, since 12 * .84 + 1.92 = 12, and all else shrinks towards it. A
  // transform of the part itself would be replaced.
  const small = sign.map(
    ([kind, attributes]) => [kind, { ...attributes, transform: 'translate(1.92 1.92) scale(.84)' }] as const,
  )
  // The files are merged after these, so a drawing file that exports the same name wins.
  return [productIconName(name), drawStatusIcon(name, small)]
})

/** Every icon under its name: `RiridaFolderOpen`. */
export const NAMED_ICONS: Readonly<Record<string, RiridaIcon>> = Object.assign(
  Object.fromEntries(miniatures),
  ...Object.values(files),
)

/** Every icon under each name that a record may hold. */
export const ICON_COMPONENTS: ReadonlyMap<string, RiridaIcon> = new Map([
  ...Object.entries(NAMED_ICONS),
  ...Object.entries(ICON_ALIASES).flatMap(([key, names]) =>
    names.split(' ').map(name => [name, NAMED_ICONS[productIconName(key)]!] as const),
  ),
])
