import type { FeatureRules } from '#common/automations/catalogue/featureRules.ts'
import { personFilter } from '#common/automations/catalogue/personFilter.ts'

const rules = {
  families: { vault: { name: ['Vault', 'گاوصندوق', 'Kasa'], icon: 'tag', order: 140 } },
  events: {
    'vault.item_shared': {
      name: ['Vault item shared', 'مورد گاوصندوق به اشتراک گذاشته شد', 'Kasa öğesi paylaşıldı'],
      family: 'vault',
      app: 'vault',
      facts: ['title', 'description', 'creator', 'workspace', 'member_email', 'source_type'],
      filters: { memberEmail: personFilter },
      samples: [
        {
          id: 'vault-shared',
          name: ['Vault share', 'اشتراک گاوصندوق', 'Kasa paylaşımı'],
          title: ['Vault item shared', 'مورد گاوصندوق به اشتراک گذاشته شد', 'Kasa öğesi paylaşıldı'],
          description: [
            'A secure item was shared with a teammate',
            'موردی امن با یک هم‌تیمی به اشتراک گذاشته شد',
            'Güvenli bir öğe bir ekip arkadaşıyla paylaşıldı',
          ],
          context: { source_type: 'vault' },
        },
      ],
    },
  },
} satisfies FeatureRules
export default rules

declare module '#common/automations/catalogue/featureRules.ts' {
  interface RulesByFeature {
    vault: typeof rules
  }
}
