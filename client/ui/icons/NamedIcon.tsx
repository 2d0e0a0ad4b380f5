import { createElement, useSyncExternalStore } from 'react'
import type { IconProps, RiridaIcon } from '#client/ui/icons/drawing/createIconComponent.tsx'

// Records name their icons, so any of them may be asked for. They come together, when a screen first shows one.

type FindIcon = (name: string) => RiridaIcon | undefined

const listeners = new Set<() => void>()
let find: FindIcon | undefined
let loading: Promise<void> | undefined

async function load() {
  try {
    find = (await import('#client/ui/icons/registry/namedIcons.ts')).findIcon
    for (const listener of listeners) listener()
  } catch {
    loading = undefined // the next icon that appears tries again
  }
}

function subscribe(listener: () => void) {
  listeners.add(listener)
  if (!find) loading ??= load()
  return () => void listeners.delete(listener)
}

interface NamedIconProps extends Omit<IconProps, 'name'> {
  /** As records keep it: "Flag", "ListChecks", "RiridaFolderOpen". */
  name: string | null | undefined
  /** For a name that no icon has. */
  fallback?: string
}

/** The icon of this name. It keeps its place while the drawings are on their way. */
export function NamedIcon({ name, fallback = 'Circle', ...props }: NamedIconProps) {
  const findIcon = useSyncExternalStore(subscribe, () => find)
  if (!findIcon) {
    const { size = 24, className } = props
    return <svg width={size} height={size} className={className} aria-hidden />
  }
  return createElement(findIcon(name ?? '') ?? findIcon(fallback) ?? findIcon('Circle')!, props)
}

const components = new Map<string, RiridaIcon>()

/** The same as a component, for tables of icons. */
export function iconByName(name: string | null | undefined, fallback = 'Circle'): RiridaIcon {
  const key = `${name ?? ''}/${fallback}`
  const component = components.get(key) ?? (props => <NamedIcon name={name} fallback={fallback} {...props} />)
  components.set(key, component)
  return component
}
