import { RiridaChevronDown } from '#client/ui/icons/RiridaChevronDown.ts'
import { RiridaChevronUp } from '#client/ui/icons/RiridaChevronUp.ts'
import { useText } from '#client/ui/sidebar/copy.ts'
import { PlaceAction } from '#client/ui/sidebar/PlaceMenu.tsx'
import { useSidebarFold } from '#client/ui/sidebar/useSidebarFold.ts'

/** The first item of a section's menu in the sidebar. `name` is the section's own. */
export function SectionToggle({ name }: { name: string }) {
  const t = useText()
  const { isOpen, toggle } = useSidebarFold(name)
  return (
    <PlaceAction
      icon={isOpen ? RiridaChevronUp : RiridaChevronDown}
      label={isOpen ? t('Collapse section') : t('Expand section')}
      onSelect={toggle}
    />
  )
}
