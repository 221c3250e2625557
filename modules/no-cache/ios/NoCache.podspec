Pod::Spec.new do |s|
  s.name             = 'NoCache'
  s.version          = '1.0.0'
  s.summary          = 'Turns off the HTTP cache of iOS.'
  s.author           = 'Quillory'
  s.homepage         = 'https://quillory.example'
  s.platforms        = { :ios => '16.4' }
  s.swift_version    = '5.9'
  s.source           = { git: '' }
  s.static_framework = true
  s.source_files     = '**/*.swift'
  s.pod_target_xcconfig = { 'DEFINES_MODULE' => 'YES' }

  s.dependency 'ExpoModulesCore'
end
