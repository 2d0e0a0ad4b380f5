import { useSpaceDialog } from '#client/spaces/shared/spaceDialogs.ts'
import { createLateModule } from '#client/ui/icons/registry/createLateModule.ts'

const useDialogs = createLateModule(() => import('#client/spaces/actions/SpaceDialogs.tsx'))

/** Whatever is asked about spaces shows over every page. */
export default function SpaceDialogOverlay() {
  const dialog = useSpaceDialog()
  return dialog && <Loaded />
}

function Loaded() {
  const dialogs = useDialogs()
  return dialogs && <dialogs.SpaceDialogs />
}
