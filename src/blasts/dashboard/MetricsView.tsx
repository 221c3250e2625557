import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { showCount, showRate } from '@/app/figures'
import { strings } from '@/app/strings'
import { color, fontSize, radius, space } from '@/app/theme'
import { AppIcon } from '@/app/widgets/AppIcon'
import { Sheet } from '@/app/widgets/Sheet'
import { Text } from '@/app/widgets/Text'
import type { Blast } from '@/blasts/readBlast'
import { runRead, unlessBusy } from '@/calls/runCall'
import type { RowAction } from '@/frames/rowActions'
import type { CampaignMetrics } from '@/services/blastRecords'
import { ofClient } from '@/services/send'
import { getCampaignPerformanceMetrics } from '@/services/textBlasts'

type Shown = { blastDetail: Blast; selMetrics: CampaignMetrics }

/** The row action "Performance", and the sheet that it opens once the figures have loaded. */
export function useMetrics() {
  const [shown, setShown] = useState<Shown>()

  const show = (blastDetail: Blast) =>
    runRead(
      getCampaignPerformanceMetrics({
        campaignId: blastDetail.campaignId,
        myCampaignId: blastDetail.id,
        officeId: blastDetail.family === 'oneTime' ? '0' : undefined,
        ...ofClient(blastDetail),
      }),
      (selMetrics) => setShown({ blastDetail, selMetrics }),
    )

  return {
    performanceOf: (blast: Blast): RowAction | false =>
      blast.from === 'BLAST' &&
      blast.family !== 'recurring' && {
        key: 'CHART',
        icon: 'chart-bar',
        title: strings.Performance,
        isReadOnly: true,
        run: unlessBusy(() => show(blast)),
      },
    metricsSheet: shown && <MetricsView {...shown} onClosed={() => setShown(undefined)} />,
  }
}

function MetricsView({ blastDetail, selMetrics, onClosed }: Shown & { onClosed: () => void }) {
  const tiles = [
    [strings.MessagesSent, showCount(selMetrics.messageSent), 'paper-plane', color.themeGold],
    ['Responses Received', showCount(selMetrics.messageReceive), 'reply', color.themeSkyBlue],
    [strings.ResponseRate, showRate(selMetrics.responseRate), 'percentage', color.themeBlue],
    [strings.OptOutRate, showRate(selMetrics.optOutRate), 'comment-slash', color.themeBlue],
  ] as const
  return (
    <Sheet open title={blastDetail.name} onClosed={onClosed}>
      {() => (
        <View style={styles.tiles}>
          {tiles.map(([label, value, icon, tone]) => (
            <View
              key={label}
              accessible
              accessibilityRole="summary"
              accessibilityLabel={`${label}: ${value}`}
              style={styles.tile}
            >
              <AppIcon name={icon} size={16} color={tone} />
              <Text as="title" style={styles.value}>
                {value}
              </Text>
              <Text as="preview" style={styles.label}>
                {label}
              </Text>
            </View>
          ))}
        </View>
      )}
    </Sheet>
  )
}

const styles = StyleSheet.create({
  tiles: { flexDirection: 'row', flexWrap: 'wrap', gap: space.m, paddingHorizontal: space.l },
  tile: {
    flexGrow: 1,
    flexBasis: '40%',
    alignItems: 'center',
    gap: space.xs,
    paddingVertical: space.l,
    borderRadius: radius.m,
    backgroundColor: color.themeLightGray,
  },
  value: { fontSize: fontSize.large, lineHeight: Math.round(fontSize.large * 1.35) },
  label: { color: color.gray, textAlign: 'center' },
})
