import { useText } from '#client/shell/more/copy.ts'
import { openNewWorkspace } from '#client/shell/shared/openNewWorkspace.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'

/** The way to a new workspace, below those that there are. */
export function AddWorkspaceRow() {
  const t = useText()
  return (
    <li>
      <button type="button" className="more-row" onClick={() => openNewWorkspace()}>
        <span className="more-row-icon">
          <RiridaPlus size={20} />
        </span>
        <span className="more-row-title">{t('New workspace')}</span>
      </button>
    </li>
  )
}
