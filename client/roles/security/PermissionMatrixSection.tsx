import './PermissionMatrix.css'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/roles/security/copy.ts'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { SectionHeader } from '#client/ui/kit/SectionHeader.tsx'
import { Switch } from '#client/ui/kit/Switch.tsx'
import { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from '#client/ui/table/Table.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { readSwitch } from '#common/roles/permissionSwitch.ts'
import type { ROLE_LEVELS, RoleLevel } from '#common/roles/roleLevels.ts'
import { localizedRoleName } from '#common/roles/roleNames.ts'
import type { MatrixPermission } from '#common/roles/workspacePermissions.ts'

export interface LevelRole {
  key: RoleLevel
  label: (typeof ROLE_LEVELS)[number]['label']
  /** As the person has set it until now. */
  role: RecordOf<'Role'>
}

interface PermissionMatrixSectionProps {
  title: string
  actions: readonly MatrixPermission[]
  levels: readonly LevelRole[]
  onChange: (level: LevelRole, permission: MatrixPermission, to: boolean | 'own') => void
}

/** Some permissions, with a switch for each role level. */
export function PermissionMatrixSection({ title, actions, levels, onChange }: PermissionMatrixSectionProps) {
  const t = useText()
  const { language } = useLanguage()
  if (!actions.length) return null
  return (
    <section className="mb-2xl">
      <SectionHeader
        title={title}
        action={
          <Badge variant="outline">
            {actions.length === 1 ? t('{0} permission', 1) : t('{0} permissions', actions.length)}
          </Badge>
        }
      />
      <Table className="permission-matrix">
        <TableHeader>
          <TableRow>
            <TableHead>{t('Permission')}</TableHead>
            {levels.map(({ key, label, role }) => {
              const name = localizedRoleName(role.name, language)
              return (
                <TableHead key={key}>
                  {t(label)}
                  {name !== t(label) && (
                    <small className="font-normal block">
                      {/* On a phone the heading stands in one line beside each switch. */}
                      <span className="sr-only">: </span>
                      {name}
                    </small>
                  )}
                </TableHead>
              )
            })}
          </TableRow>
        </TableHeader>
        <TableBody>
          {actions.map(action => (
            <TableRow key={action.key}>
              <TableCell>
                <div>
                  <b className="font-medium">{t(action.title)}</b>
                  <small className="block text-muted">{t(action.description)}</small>
                </div>
              </TableCell>
              {levels.map(level => {
                const { isOn, isFixed, isOnlyOwn } = readSwitch(level.role, action)
                const set = (to: boolean | 'own') => onChange(level, action, to)
                return (
                  <TableCell key={level.key} className="max-md:min-h-touch max-md:items-center">
                    <Switch
                      aria-label={t('{0} for {1}', t(action.title), t(level.label))}
                      checked={isOn}
                      disabled={isFixed}
                      onCheckedChange={to => set(to && 'supportsOnlyIfCreated' in action ? 'own' : to)}
                    />
                    {'supportsOnlyIfCreated' in action && (
                      <Checkbox
                        checked={isOnlyOwn}
                        disabled={isFixed || !isOn}
                        onCheckedChange={isOnly => set(isOnly ? 'own' : true)}
                      >
                        {t('Only own items')}
                      </Checkbox>
                    )}
                  </TableCell>
                )
              })}
            </TableRow>
          ))}
        </TableBody>
      </Table>
    </section>
  )
}
