import { useText } from '#client/roles/machines/copy.ts'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { DIRECTORY_SCOPE, type MachineKey } from '#common/roles/machineKeys.ts'

/** Says what has become of whoever made a key, if that is not the owner. */
export function KeyMaker({ of: { maker, created_by, scopes } }: { of: MachineKey }) {
  const t = useText()
  if (maker === 'owner') return null
  return (
    <Notice tone={maker === 'member' ? 'warning' : 'danger'}>
      {maker === 'gone'
        ? t('Ended: {0} is not in the workspace any more. Make a new one for what still needs it.', created_by)
        : maker === 'shut'
          ? scopes.includes(DIRECTORY_SCOPE)
            ? t('Ended: {0} may not manage people any more. Make a new one for what still needs it.', created_by)
            : t('Ended: {0} may not use the CRM any more. Make a new one for what still needs it.', created_by)
          : t('{0} does not own the workspace any more, and may still know this.', created_by)}
    </Notice>
  )
}
