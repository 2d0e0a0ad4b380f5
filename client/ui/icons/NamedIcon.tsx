import { createElement } from 'react'
import type { IconProps, RiridaIcon } from '#client/ui/icons/drawing/createIconComponent.tsx'
import { createLateModule } from '#client/ui/icons/registry/createLateModule.ts'

// Records name their icons, so any of them may be asked for. They come together, when a screen first shows one.
const useNamedIcons = createLateModule(() => import('#client/ui/icons/registry/namedIcons.ts'))

interface NamedIconProps extends Omit<IconProps, 'name'> {
  /** As records keep it: "Flag", "ListChecks", "RiridaFolderOpen". */
  name: string | null | undefined
  /** For a name that no icon has. */
  fallback?: string
}

/** The icon of this name. It keeps its place while the drawings are on their way. */
export function NamedIcon({ name, fallback = 'Circle', ...props }: NamedIconProps) {
  const icons = useNamedIcons()
  if (!icons) {
    const { size = 24, className } = props
    return <svg width={size} height={size} className={className} aria-hidden />
  }
  const { ICON_COMPONENTS } = icons
  return createElement(
    ICON_COMPONENTS.get(name ?? '') ?? ICON_COMPONENTS.get(fallback) ?? ICON_COMPONENTS.get('Circle')!,
    props,
  )
}

const components = new Map<string, RiridaIcon>()

/** The same as a component, for tables of icons. */
export function iconByName(name: string | null | undefined, fallback = 'Circle'): RiridaIcon {
  const key = `${name ?? ''}/${fallback}`
  const component = components.get(key) ?? (props => <NamedIcon name={name} fallback={fallback} {...props} />)
  components.set(key, component)
  return component
}
