import { useEffect, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { log } from '@/app/log'
import { useGo } from '@/app/navigation/go'
import { Storage } from '@/app/storage'
import { strings } from '@/app/strings'
import { color, radius } from '@/app/theme'
import { showProblem } from '@/app/toast'
import { Button } from '@/app/widgets/Buttons'
import { ChoiceRow } from '@/app/widgets/DropDown'
import { FormBody } from '@/app/widgets/Form'
import { BackButton, ContainerComponent, TopNavigationBar } from '@/app/widgets/Frame'
import { fail, runCall, unlessBusy } from '@/calls/runCall'
import { playSound } from '@/platform/sound'
import { syncNotificationSoundForUser } from '@/services/account'
import { DEFAULT_TONE, keepTone, NO_TONE, notificationTones } from './tones'

/** Lets the user choose the sound of new messages. Tapping a tone plays it. */
export function NotificationSound() {
  const { close } = useGo()
  const [chosen, setChosen] = useState<string>()

  useEffect(() => {
    void Storage.getAsyncValues('NOTIFICATION_TONE').then((stored) => {
      const known = notificationTones.find(({ key }) => key === stored)
      setChosen((tapped) => tapped ?? known?.key ?? DEFAULT_TONE)
    })
  }, [])

  const onPressTone = (key: string) => {
    setChosen(key)
    playSound(key).catch((error) => log('Tone', error))
  }

  const onPressUpdate = () => {
    if (!chosen) return
    // The device uses the chosen tone even if the server refuses it.
    const keep = () => {
      keepTone(chosen).catch(fail)
      close()
    }
    void runCall(syncNotificationSoundForUser({ soundName: chosen === NO_TONE ? '' : chosen }), keep, {
      onRefused({ message }) {
        showProblem(message || strings.SomethingWentWrong)
        keep()
      },
    })
  }

  return (
    <ContainerComponent>
      <TopNavigationBar
        title={strings.NotificationTone}
        left={<BackButton />}
        right={<Button title={strings.Update} onPress={unlessBusy(onPressUpdate)} />}
      />
      <FormBody>
        <View role="radiogroup" aria-label={strings.NotificationTone} style={styles.tones}>
          {notificationTones.map(({ key, title }) => (
            <ChoiceRow key={key} title={title} isChosen={key === chosen} onPress={() => onPressTone(key)} />
          ))}
        </View>
      </FormBody>
    </ContainerComponent>
  )
}

const styles = StyleSheet.create({
  tones: { borderWidth: 1, borderColor: color.hairline, borderRadius: radius.m, overflow: 'hidden' },
})
