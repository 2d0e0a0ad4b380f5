import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import type { ConsoleSection } from '#client/ui/sections/ConsoleSection.ts'

/** Every Something.console.ts of the client, wherever it lies. */
const files = import.meta.glob<ConsoleSection>('../**/*.console.ts', { import: 'default', eager: true })

export const consoleSections = Object.values(files)
  .filter(({ isThere = true }) => isThere)
  .toSorted((a, b) => a.order - b.order)
  .map(section => ({ ...section, Panels: lazyPage(section.load, section.key) }))
