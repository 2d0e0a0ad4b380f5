import { readFlags, usePreference } from '#client/core/device/usePreference.ts'
import { useText } from '#client/shell/shared/copy.ts'
import { PlaceAction } from '#client/spaces/shared/PlaceMenu.tsx'
import { RiridaChevronDown } from '#client/ui/icons/RiridaChevronDown.ts'
import { RiridaChevronUp } from '#client/ui/icons/RiridaChevronUp.ts'

/** The first item of a section's menu in the sidebar. `name` is the section's own. */
export function SectionToggle({ name }: { name: string }) {
  const t = useText()
  const [closed, changeClosed] = usePreference('ririda:closed-sidebar-sections', readFlags)
  const isOpen = !closed[name]
  return (
    <PlaceAction
      icon={isOpen ? RiridaChevronUp : RiridaChevronDown}
      label={isOpen ? t('Collapse section') : t('Expand section')}
      onSelect={() => changeClosed(now => ({ ...now, [name]: isOpen }))}
    />
  )
}
