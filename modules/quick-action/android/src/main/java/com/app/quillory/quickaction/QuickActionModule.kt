package com.app.quillory.quickaction

import expo.modules.kotlin.functions.Queues
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

class QuickActionModule : Module() {
  override fun definition() = ModuleDefinition {
    Name("QuickAction")

    Events("onInvoked")

    AsyncFunction("takeInvoked") {
      Chosen.onChange = { sendEvent("onInvoked") }
      Chosen.type.also { Chosen.type = null }
    }.runOnQueue(Queues.MAIN)
  }
}
