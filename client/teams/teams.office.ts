import type { OfficePage } from '#client/ui/sections/OfficeTab.ts'

export default {
  tabs: [{ key: 'teams', title: ['Teams', 'تیم‌ها', 'Ekipler'], order: 80 }],
  isShown: ({ teamsAvailable, canManageMembers, hasTeamAdministrationAuthority }) =>
    teamsAvailable && (canManageMembers || hasTeamAdministrationAuthority),
  load: () => import('#client/teams/TeamList.tsx'),
} satisfies OfficePage
