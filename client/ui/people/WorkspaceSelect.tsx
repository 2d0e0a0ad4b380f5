/*
 * Draws a select of workspaces whose last entry can be an action instead of a workspace. The
 * caller owns the value; a pick is sorted into either the action or a change of workspace, so the
 * action's own id never reaches `onValueChange`.
 */
import type { ReactNode } from 'react'
import type { WorkspaceLook } from '#client/ui/icons/entities/workspaceLook.ts'
import { WorkspaceIdentity } from '#client/ui/icons/entities/WorkspaceMark.tsx'
import {
  Select,
  SelectContent,
  SelectItem,
  SelectSeparator,
  SelectTrigger,
  SelectValue,
} from '#client/ui/kit/Select.tsx'
import { useText } from '#client/ui/people/copy.ts'

interface Workspace extends WorkspaceLook {
  id: string
}

interface WorkspaceSelectProps<W extends Workspace> {
  value: string | null | undefined
  onValueChange: (id: string) => void
  workspaces?: readonly W[]
  ariaLabel?: string
  placeholder?: string
  emptyLabel?: string
  triggerClassName?: string
  contentClassName?: string
  identityClassName?: string
  /**
   * Draws both the entries and the closed select. A caller's own version gets no
   * `identityClassName`, which just the default uses.
   */
  renderWorkspace?: (workspace: W) => ReactNode
  /** Something else to do, at the end of the list. */
  action?: { icon: ReactNode; label: string; onSelect: () => void }
  disabled?: boolean
}

/** No workspace can have this id. */
const ACTION = ' action'

/**
 * Makes ids comparable despite case and outer spaces: " AB1 " and "ab1" both give "ab1". Anything
 * but a string gives an empty key.
 */
const keyOf = (id: unknown) => (typeof id === 'string' ? id.trim().toLowerCase() : '')

/** Switches a screen between the workspaces of a person. */
export function WorkspaceSelect<W extends Workspace>({
  value,
  onValueChange,
  workspaces = [],
  ariaLabel,
  placeholder,
  emptyLabel,
  triggerClassName,
  contentClassName,
  identityClassName,
  renderWorkspace = workspace => <WorkspaceIdentity workspace={workspace} className={identityClassName} />,
  action,
  disabled = false,
}: WorkspaceSelectProps<W>) {
  const t = useText()
  // The select is then given the id as the list spells it, not as `value` does, since it has to
  // equal an entry's value. Without a match it gets an empty value.
  const current = workspaces.find(({ id }) => keyOf(id) === keyOf(value))
  return (
    <Select
      value={current?.id ?? ''}
      onValueChange={id => {
        // The action runs without touching `value`, so the workspace shown stays as it was. An
        // empty id is ignored.
        if (id === ACTION) action?.onSelect()
        else if (id) onValueChange(id)
      }}
      disabled={disabled}
    >
      <SelectTrigger aria-label={ariaLabel ?? t('Choose workspace')} className={triggerClassName}>
        <SelectValue placeholder={placeholder ?? t('Workspace')}>{current && renderWorkspace(current)}</SelectValue>
      </SelectTrigger>
      <SelectContent className={contentClassName}>
        {workspaces.length === 0 && (
          <output className="rd-menu-title block">{emptyLabel ?? t('No other workspaces')}</output>
        )}
        {workspaces.map(workspace => (
          <SelectItem key={workspace.id} value={workspace.id}>
            {renderWorkspace(workspace)}
          </SelectItem>
        ))}
        {action && (
          <>
            <SelectSeparator />
            <SelectItem value={ACTION}>
              {action.icon}
              {action.label}
            </SelectItem>
          </>
        )}
      </SelectContent>
    </Select>
  )
}
