import { useState } from 'react'
import { Linking, Platform, StyleSheet, View } from 'react-native'
import { copyWithToast } from '@/app/copyWithToast'
import { dial, dialable, openLink } from '@/app/openLink'
import { settings } from '@/app/settings'
import { strings } from '@/app/strings'
import { color, radius, space } from '@/app/theme'
import { showProblem } from '@/app/toast'
import { AppIcon, type IconName } from './AppIcon'
import { Sheet } from './Sheet'
import { Text } from './Text'
import { Touchable } from './Touchable'

type CallingApp = {
  title: string
  icon: IconName
  scheme: string
  link: (number: string) => string
  storePage?: string
}

const { storePages, whatsappHost } = settings

/** Apps that can call a number. iOS only reveals whether an app is installed if `app.json` lists its scheme. */
const callingApps: CallingApp[] = [
  {
    title: 'Ring Central',
    icon: 'headset',
    scheme: 'glip://',
    link: (number) => `glip://r/call?number=${number}`,
    storePage: storePages.ringCentral,
  },
  {
    title: 'Whatsapp',
    icon: 'whatsapp',
    scheme: 'whatsapp://',
    link: (number) => `https://${whatsappHost}/${number}`,
    storePage: storePages.whatsapp,
  },
  {
    title: 'Zoom',
    icon: 'video',
    scheme: 'zoomphonecall://',
    link: (number) => `zoomphonecall://${number}`,
    storePage: storePages.zoom,
  },
  {
    title: 'Hangout',
    icon: 'comment',
    scheme: 'com.google.hangouts://',
    link: (number) => `com.google.hangouts://textchat?p=g${number}`,
    storePage: storePages.hangout,
  },
  {
    title: 'Skype',
    icon: 'skype',
    scheme: 'skype:',
    link: (number) => `skype:${number}?call`,
    storePage: storePages.skype,
  },
]

/**
 * Opens a number in another app. If that app isn't installed on iOS, opens its page in the App Store, if the build has
 * its address.
 */
async function callWith({ title, scheme, link, storePage }: CallingApp, number: string) {
  const isMissing = Platform.OS === 'ios' && !(await Linking.canOpenURL(scheme).catch(() => false))
  const address = isMissing ? storePage : link(dialable(number))
  if (address) await openLink(address, `${title} can’t be opened on this device.`)
  else showProblem(`${title} isn’t installed on this device.`)
}

/** A sheet with the ways to call a number. It stays open for another try, except after "Copy". */
export function IOSCall({ number, onClosed }: { number: string; onClosed: () => void }) {
  return (
    <Sheet open title={number} onClosed={onClosed}>
      {(_close, choose) => (
        <>
          {callingApps.map((app) => (
            <Row key={app.title} title={app.title} icon={app.icon} onPress={() => void callWith(app, number)} />
          ))}
          <View style={styles.line} />
          <Row title={strings.Phone} icon="phone-alt" onPress={() => void dial(number)} />
          <Row title={strings.Copy} icon="copy" onPress={() => choose(() => copyWithToast(number))} />
        </>
      )}
    </Sheet>
  )
}

const Row = ({ title, icon, onPress }: { title: string; icon: IconName; onPress: () => void }) => (
  <Touchable accessibilityLabel={title} onPress={onPress} style={styles.row}>
    <View style={styles.box}>
      <AppIcon name={icon} size={18} color={color.themeBlue} />
    </View>
    <Text as="name" style={styles.title}>
      {title}
    </Text>
  </Touchable>
)

/** Lets a screen start calls. The screen must render `callSheet`. */
export function useCall() {
  const [number, setNumber] = useState<string>()
  const offerCalls = (offered: string) => setNumber(offered)
  return {
    /** Android shows its own choice of apps. */
    call: (called: string) => (Platform.OS === 'android' ? void dial(called) : offerCalls(called)),
    offerCalls,
    callSheet: number !== undefined && <IOSCall number={number} onClosed={() => setNumber(undefined)} />,
  }
}

const styles = StyleSheet.create({
  row: { minHeight: 48, flexDirection: 'row', alignItems: 'center', gap: space.l, paddingHorizontal: space.xxl },
  box: {
    width: 36,
    height: 36,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.m,
    backgroundColor: color.themeLightBlue2,
  },
  title: { color: color.gray },
  line: { height: 1, marginVertical: space.s, marginHorizontal: space.xxl, backgroundColor: color.hairline },
})
