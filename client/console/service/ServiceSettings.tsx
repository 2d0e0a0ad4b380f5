import { Slot } from '#client/ui/frame/Slot.tsx'

/** What holds for the whole service. Features put their own cards here. */
export default function ServiceSettings() {
  return <Slot name="ConsoleService" with={{}} />
}
