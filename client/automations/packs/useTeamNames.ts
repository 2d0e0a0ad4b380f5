import { useText } from '#client/automations/packs/copy.ts'

/** For whom a pack is. Those that a workspace has made can be for anybody. */
export function useTeamNames() {
  const t = useText()
  const names: Record<string, string> = {
    Workspace: t('Workspace'),
    Operations: t('Operations'),
    Engineering: t('Engineering'),
    Support: t('Support'),
    Product: t('Product'),
  }
  return (team: string) => names[team] ?? team
}
