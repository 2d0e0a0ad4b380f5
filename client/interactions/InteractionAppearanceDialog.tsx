import { useState } from 'react'
import { useText } from '#client/interactions/copy.ts'
import { updateInteractionAppearance } from '#client/interactions/data.ts'
import { failAs } from '#client/ui/feedback/failAs.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { InteractionIcon } from '#client/ui/icons/entities/InteractionIcon.tsx'
import { ChoiceCards } from '#client/ui/kit/ChoiceCards.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { IconColorPicker } from '#client/ui/pickers/IconColorPicker.tsx'
import type { Interaction } from '#common/interactions/functions.ts'

interface InteractionAppearanceDialogProps {
  interaction: Interaction
  workspaceId: string
  onClose: () => void
}

/** Chooses the icon that the shared channel and the shared space have. */
export function InteractionAppearanceDialog({ interaction, workspaceId, onClose }: InteractionAppearanceDialogProps) {
  const t = useText()
  const [look, setLook] = useState(interaction.icon ? 'custom' : 'logos')
  const [icon, setIcon] = useState(interaction.icon || 'Handshake')
  const [color, setColor] = useState(interaction.color || '#3B82F6')
  const isCustom = look === 'custom'

  async function save() {
    const change = {
      id: interaction.id,
      workspace_id: workspaceId,
      icon: isCustom ? icon : null,
      color: isCustom ? color : null,
      use_workspace_logos: !isCustom,
    }
    await failAs(t('Collaboration icon was not saved'), () => updateInteractionAppearance(change))
    toast({ title: t('Collaboration icon saved') })
  }
  return (
    <FormDialog
      title={t('Collaboration icon')}
      description={t('This same icon appears for both the collaboration channel and space.')}
      saveLabel={t('Save icon')}
      save={save}
      onClose={onClose}
    >
      <ChoiceCards
        label={t('Collaboration icon type')}
        value={look}
        onValueChange={setLook}
        options={[
          {
            value: 'logos',
            title: t('Two workspace logos'),
            description: t('Default collaboration identity'),
            visual: <InteractionIcon interaction={{ ...interaction, icon: null, color: null }} size={32} />,
          },
          {
            value: 'custom',
            title: t('Custom channel icon'),
            description: t('Choose one icon and color'),
            visual: <InteractionIcon interaction={{ ...interaction, icon, color }} size={32} />,
          },
        ]}
      />
      {isCustom && (
        <IconColorPicker
          entityLabel={t('collaboration')}
          selectedIcon={icon}
          selectedColor={color}
          onIconChange={setIcon}
          onColorChange={setColor}
        />
      )}
    </FormDialog>
  )
}
